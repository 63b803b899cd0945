/*
 * Round-trips records through dictionary trees, JSON text and XML, and pins down which trees are
 * refused. The fixture registers its records and enumeration by short name, which lets a tree's
 * __CLASS_NAME__ lead back to a type. Errors are compared as text. The later tests cover XML
 * parsing on its own, then the dictionary that compares and hashes its keys by value.
 */
#include "framework/records/serializable_class.h"

#include "framework/collections/object_dictionary.h"
#include "framework/records/qdrjson.h"
#include "framework/records/xml_serializer.h"
#include "tests/support/error_of.h"
#include "tests/support/world_test.h"

#include <gmock/gmock.h>

namespace bg {
namespace {

using ::testing::HasSubstr;

ENUMERATION(EnumLight, Red, Green)

struct Lamp {
  Text name;
  EnumLight light;
  // Listed in FIELDS, yet absent from the tree expected below and not missed when a tree lacks it.
  Value __cache;
};
FIELDS(Lamp, name, light, __cache)

struct Street {
  List<Lamp> lamps;
  Value more;
};
FIELDS(Street, lamps, more)

struct Halved {
  std::int32_t value = 0;
  // The returned value takes the place of the record itself, so a tree with value 8 reads as the
  // plain number 4.
  Value postDeserialize() const { return value / 2; }
};
FIELDS(Halved, value)

namespace elsewhere {
// Shares its short name with the outer Lamp, so registering it as well has to throw.
struct Lamp {};
FIELDS(Lamp)
}  // namespace elsewhere

class Records : public WorldTest {
 protected:
  Records() { SerializableClass::registerAll<Lamp, Street, Halved, EnumLight>(); }

  static std::string readError(const Value& tree) {
    return errorOf([&] { SerializableClass::deserialize(tree); });
  }

  const Street street{{Lamp{"a", EnumLight::Green}, Lamp{nullptr, nullptr}},
                      List<Value>{Date{5}, Bytes{1, 200}, Dict{{"lamp", Lamp{"b"}}}, 1.5}};
};

TEST_F(Records, ComeBackFromTreesTextsAndXml) {
  const Value tree = SerializableClass::toObject(street);
  EXPECT_EQ(tree["lamps"][0],
            (Value(Dict{{"__CLASS_NAME__", "Lamp"},
                        {"name", "a"},
                        {"light", Dict{{"__CLASS_NAME__", "EnumLight"}, {"name", "Green"}}}})));
  EXPECT_EQ(SerializableClass::deserialize(tree), Value(street));
  EXPECT_EQ(SerializableClass::deserializeString(QDRJSON::stringify(street)), Value(street));

  // The XML trip has its own sample of plain values: markup characters, a CR LF pair and strings
  // ending in or made of a blank must come back unchanged.
  const Street simple{street.lamps, List<Value>{1, nullptr, "", false, "<&>\r\n ", " "}};
  const Text xml = XMLSerializer::toString(simple);
  // An empty string and null need different elements, or they would read back as the same value.
  EXPECT_THAT(xml, HasSubstr("\t\t<arr>\n\t\t\t<num>1</num>\n\t\t\t<null/>\n\t\t\t<str/>\n"));
  EXPECT_EQ(SerializableClass::deserialize(XMLSerializer::xml2Object(XMLSerializer::toXML(simple))),
            Value(simple));
}

TEST_F(Records, AreReadWithJustTheirFields) {
  const auto lamp = [](const Dict& fields) {
    Dict tree = fields.copy();
    tree.set("__CLASS_NAME__", "Lamp");
    return tree;
  };
  const std::pair<Value, const char*> cases[] = {
      {lamp({{"name", nullptr}, {"light", nullptr}}), "no error"},
      {lamp({{"name", "a"}}), "When deserializing, we didn't find fieldName=light in object={"},
      {lamp({{"name", "a"}, {"light", nullptr}, {"extra", 1}}), "There is no field extra"},
      {Dict{{"__CLASS_NAME__", "Unknown"}},
       "You forgot to call SerializableClass.register for shortName="},
      {Dict{{"__CLASS_NAME__", "EnumLight"}, {"name", "Nope"}},
       "Did not find enum name= arguments=[[\"Nope\""},
  };
  for (const auto& [tree, error] : cases) EXPECT_THAT(readError(tree), HasSubstr(error));

  // 4294967306 is 2^32 + 10; it wraps to 10 in the 32-bit field, and postDeserialize halves that
  // to 5.
  const Value halved = Dict{{"__CLASS_NAME__", "Halved"}, {"value", 4294967306.0}};
  EXPECT_EQ(SerializableClass::deserialize(List<Value>{halved}), Value(List<Value>{5}));
  EXPECT_THROW(SerializableClass::registerAll<elsewhere::Lamp>(), Error);
}

TEST_F(Records, ThatCannotBeReadMayStayPlain) {
  SerializableClass::settings->IS_THROWING_EXCEPTIONS = false;
  const Value unknown = Dict{{"__CLASS_NAME__", "Unknown"}};
  const Value halved = Dict{{"__CLASS_NAME__", "Halved"}, {"value", 8}};
  // The unknown record stays a dictionary while its neighbour is still read, 8 becoming 4.
  EXPECT_EQ(SerializableClass::deserialize(List<Value>{unknown, halved}),
            Value(List<Value>{unknown, 4}));
}

TEST_F(Records, AreNotReadFromEndlessTrees) {
  Value tree = 1;
  // Leaves 200 lists around the number, which is still accepted; the extra list below makes 201.
  for (int i = 0; i < 200; ++i) tree = List<Value>{tree};
  EXPECT_EQ(readError(tree), "no error");
  EXPECT_THAT(readError(List<Value>{tree}), HasSubstr("Nested too deeply"));
}

TEST_F(Records, AreTheOnlyObjectsAllowedOnTheGameChannel) {
  // The street passes although its own list holds a Date and Bytes; a Date outside a record is
  // refused.
  RT3_vs_RT2::checkObjectIsSerializable(List<Value>{1, "a", Dict{{"street", street}}});
  EXPECT_THROW(RT3_vs_RT2::checkObjectIsSerializable(Dict{{"date", Date{0}}}), Error);
}

class Xml : public WorldTest {};

TEST_F(Xml, IsReadWithoutEntitiesOrEndlessDepth) {
  const Ref<XML> xml = RT3_vs_RT2::xml_create(
      "<!DOCTYPE a [<!ENTITY x SYSTEM \"file:///etc/passwd\">]><a xmlns=\"u\">&x;&lt;</a>");
  EXPECT_EQ(xml->name(), "u::a");
  // The declared entity stays as literal text, while the built-in one for the less-than sign is
  // resolved.
  EXPECT_EQ(xml->simpleContent(), "&x;<");
  EXPECT_EQ(QDRJSON::stringify(RT3_vs_RT2::xml_create("<a><b/></a>")),
            R"({ $XML$ "xmlStr":"<a><b/></a>"})");
  std::string deep = "x";
  for (int i = 0; i < 201; ++i) deep = "<a>" + deep + "</a>";
  for (const std::string& bad :
       {deep, std::string("<a>"), std::string("text"), std::string("<a/><b/>")}) {
    EXPECT_THROW(RT3_vs_RT2::xml_create(bad), Error) << bad.substr(0, 10);
  }
}

TEST(ObjectDictionary, ComparesKeysStructurally) {
  const auto map = make<ObjectDictionary>();
  map->put(List<Value>{1, 2}, "x");
  map->put("b", 2);
  // An equal key built anew replaces "x" instead of adding an entry; keys and values are then
  // listed in matching order.
  map->put(List<Value>{1, 2}, "y");
  EXPECT_EQ(map->getValue(List<Value>{1.0, 2}), Value("y"));
  EXPECT_EQ(Value(map->getKeys()), Value(List<Value>{"b", List<Value>{1, 2}}));
  EXPECT_EQ(Value(map->getValues()), Value(List<Value>{2, "y"}));
  EXPECT_EQ(map->remove("b"), Value(2));
  EXPECT_TRUE(map->remove("b").isNull());
  EXPECT_EQ(map->size(), 1);
}

TEST(ObjectDictionary, HashesByValue) {
  // -3.9 hashes to -3, so fractions are cut toward zero rather than rounded down.
  const std::pair<Value, std::int32_t> cases[] = {
      {nullptr, 541}, {"", 509},   {"seed", 7538},       {List<Value>{1, 2}, 2012},
      {-3.9, -3},     {true, 523}, {Dict{{"a", 1}}, 617}};
  for (const auto& [value, hash] : cases) EXPECT_EQ(ObjectDictionary::hashObject(value), hash);
}

}  // namespace
}  // namespace bg
