/*
 * Loads a JSON file into the fields of a record, taking the path from the world's setup or, if
 * that is empty, the file beside the program. BuildSettings fills itself this way when it is
 * constructed.
 */
#include "app/edition/app_settings.h"

#include "runtime/core/error.h"
#include "runtime/formats/json.h"
#include "runtime/storage/beside_program.h"
#include "runtime/world/world.h"

#include <filesystem>
#include <fstream>
#include <sstream>

namespace bg {

BuildSettings::BuildSettings() {
  readSettings(recordType<BuildSettings>(), this);
}

void readSettings(const RecordType& type, void* record) {
  const std::filesystem::path& own = World::current().setup().settings;
  const std::filesystem::path path = own.empty() ? besideProgram("settings.json") : own;
  std::ifstream file(path);
  if (!file) throw Error("There are no settings: " + path.string());
  std::ostringstream text;
  text << file.rdbuf();
  const Value settings = [&] {
    try {
      return parseJson(text.str());
    } catch (const Error& error) {
      throw Error("Broken settings in " + path.string() + ": " + error.message());
    }
  }();
  // The record's fields drive the loop, so other entries in the file are ignored and several
  // record types can share it.
  for (const Field& field : type.fields()) {
    const Value& value = settings[field.name];
    if (!value.isText())
      throw Error("No setting " + std::string(field.name) + " in " + path.string());
    field.set(record, value);
  }
}

}  // namespace bg
