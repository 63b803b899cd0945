/*
 * Converts between URL-encoded text and objects: parsing trims the text first and turns a null
 * result into an error that quotes at most 200 characters of it.
 */
#include "framework/loading/url_variables.h"

#include "framework/errors/assertions.h"
#include "framework/records/serializable_class.h"
#include "framework/texts.h"
#include "runtime/network/url.h"

namespace bg {

Dict RT3_vs_RT2::createURLVariables(const Text& text) {
  const Dict variables = parseForm(StaticFunctions::trim(text));
  if (variables.isNull()) {
    throw Error("Error in createURLVariables! err=" +
                error2String(Error("a part of the text has no \"=\"")) +
                " in str=" + StaticFunctions::cutString(text, 200));
  }
  return variables;
}

Text General::object2url(const Value& message) {
  if (message.isDict()) return formText(message.as<Dict>());
  Dict fields = SerializableClass::toObject(message.as<Record>());
  // Removed so that only the record's own fields become pairs; an object passed in directly is
  // written as it is.
  fields.remove(SerializableClass::CLASS_NAME_FIELD);
  return formText(fields);
}

Dict General::url2object(const Text& text) {
  return RT3_vs_RT2::createURLVariables(text);
}

}  // namespace bg
