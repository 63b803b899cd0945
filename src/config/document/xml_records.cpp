/*
 * Reads the own user and the tutorials field by field and logs the result.
 */
#include "config/document/xml_records.h"

#include "framework/logs/logger.h"
#include "framework/records/from_json.h"

namespace bg {

void XML_user_info::update(const Value& json) {
  static const PerWorld<Logger> log{"XML_user_info", 100};
  readFields(*this, json);
  const Value& prizes = json["ld_prizes"];
  // The prizes lie beside `params` in the document, so they are merged afterwards, once
  // readFields() has filled the profile.
  if (!prizes.isNull()) params.update(Dict{{"ld_prizes", prizes}});
  log->info("welcome bonus", welcome_bonus, " fb_id ", fb_id);
}

void XML_tutorial::update(const Value& json) {
  static const PerWorld<Logger> log{"XML_tutorial", 100};
  readFields(*this, json);
  log->debug("name ", name, " show ", show);
}

}  // namespace bg
