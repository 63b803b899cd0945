/*
 * Compares the message types and enumerations built into the program with a JSON list of what the
 * server uses. Records are compared by position, so the order of the catalogue matters as well as
 * its names, handlers, ids and fields. Field types go through sameType, because the two sides name
 * them differently.
 */
#include "protocol/catalogue.h"

#include <boost/json.hpp>
#include <gtest/gtest.h>

#include <fstream>
#include <sstream>

namespace bg {
namespace {

boost::json::object readCatalogue() {
  std::stringstream text;
  // The path is relative, so the tests must run from the directory that holds tests/. A file that
  // cannot be opened leaves the text empty, and parse then throws.
  text << std::ifstream("tests/protocol/catalogue.json").rdbuf();
  return boost::json::parse(text.str()).as_object();
}

/// Whether our field type matches the vectors' name for it.
bool sameType(std::string_view ours, std::string_view theirs) {
  // Element types are not compared: a list of theirs agrees with our list whatever it holds.
  if (theirs.starts_with("list<")) return ours == "list";
  if (theirs.starts_with("Enum")) return ours == "enumeration";
  const bool plain = theirs == "int" || theirs == "bool" || theirs == "text" || theirs == "any";
  // What is neither plain nor Stake is taken for the name of a message class, which our side calls
  // just message.
  return ours == (plain || theirs == "Stake" ? theirs : "message");
}

TEST(Catalogue, AgreesWithTheServersList) {
  const auto catalogue = readCatalogue();
  const auto& messages = catalogue.at("messages").as_array();
  // The loop indexes both lists with i, so a difference in size must stop the test here.
  ASSERT_EQ(Catalogue::all().size(), messages.size());
  for (std::size_t i = 0; i < messages.size(); ++i) {
    const auto& theirs = messages[i].as_object();
    const RecordType& ours = *Catalogue::all()[i];
    SCOPED_TRACE(ours.name);
    EXPECT_EQ(ours.name, std::string_view(theirs.at("name").as_string()));
    EXPECT_EQ(handlerName(ours), std::string_view(theirs.at("handler").as_string()));
    // Addresses are compared: the id must lead to the very object in the list, not to an equal
    // one.
    EXPECT_EQ(&Catalogue::type(static_cast<std::int32_t>(theirs.at("id").as_int64())), &ours);
    const auto& fields = theirs.at("fields").as_array();
    ASSERT_EQ(ours.fields().size(), fields.size());
    for (std::size_t j = 0; j < fields.size(); ++j) {
      EXPECT_EQ(ours.fields()[j].name, std::string_view(fields[j].at(0).as_string()));
      EXPECT_TRUE(sameType(ours.fields()[j].kind->name, fields[j].at(1).as_string()))
          << ours.fields()[j].kind->name << " for " << fields[j].at(1);
    }
  }
}

TEST(Catalogue, RefusesIdsWithoutAClass) {
  for (const std::int32_t id : {-129, 127, 0, -81}) {
    EXPECT_THROW(Catalogue::type(id), Error) << id;
  }
}

TEST(Catalogue, HasTheEnumerationsInTheOrderOfTheWire) {
  const auto catalogue = readCatalogue();
  for (const EnumType* type :
       {&EnumAllEnums::enumType(), &EnumPlayType::enumType(), &EnumOperationAnswer::enumType(),
        &EnumSupervisor::enumType(), &EnumMatchOver::enumType(), &EnumSeverity::enumType(),
        &EnumGameKind::enumType(), &EnumObjectType::enumType()}) {
    const auto& values = catalogue.at("enums").at(type->name).as_array();
    ASSERT_EQ(type->names.size(), values.size()) << type->name;
    for (std::size_t i = 0; i < values.size(); ++i) {
      EXPECT_EQ(type->names[i], std::string_view(values[i].as_string()));
    }
  }
}

}  // namespace
}  // namespace bg
