/*
 * Renders values as text for printing and for logs. A TextWriter dispatches on the type a value
 * holds and comes back to write() for nested values. An object's own toString() may call QDRJSON
 * again and so create another writer; therefore the depth and the hiding of secrets live in state
 * shared per world, not in the writer. Restore puts that state back on the way out, which keeps
 * the depth limit and the masking of logText() in force across such nested calls.
 */
#include "framework/records/qdrjson.h"

#include "framework/errors/assertions.h"
#include "framework/rt3_vs_rt2.h"
#include "runtime/data/enumeration.h"
#include "runtime/data/record.h"
#include "runtime/formats/xml.h"

#include <algorithm>
#include <array>
#include <vector>

namespace bg {

namespace {

// Keys are compared whole and with case: "token" matches, "Token" does not.
constexpr std::array<std::string_view, 15> SECRETS{
    "md5",         "md5_secret",   "correct_md5",   "recieved_md5",    "room_md5",
    "secretKey",   "password",     "view_password", "play_password",   "token",
    "accessToken", "access_token", "mirvoToken",    "connectionToken", "pushToken"};

/// The writer's state, shared with nested toString() calls.
struct Writing {
  int depth = 0;
  bool hidesSecrets = false;
};
const PerWorld<Writing> writing{};

/// Restores the state, also after an error.
struct Restore {
  explicit Restore(Writing& state) : state(state), before(state) {}
  ~Restore() { state = before; }
  Restore(const Restore&) = delete;
  Restore& operator=(const Restore&) = delete;
  Writing& state;
  const Writing before;
};

// Builds one text by appending. take() moves the text out, so it must be the last call on a
// writer.
class TextWriter {
 public:
  void write(const Value& value) {
    // This also stops objects that contain themselves: at 200 open levels the output gets "..."
    // instead of recursing further.
    if (state_.depth >= QDRJSON::MAX_DEPTH) {
      text_ += "...";
      return;
    }
    const Restore restore(state_);
    ++state_.depth;
    std::visit([this](const auto& held) { put(held); }, value.data());
  }

  // open() has already written the brace, so the fields follow with an empty start. A Date of 5 ms
  // gives { $Date$ "millis":5}.
  void instance(std::string_view className, const Dict& values) {
    open(className);
    put(values, "");
  }

  Text take() { return std::move(text_); }

 private:
  void put(std::monostate) { text_ += "null"; }
  void put(bool flag) { text_ += flag ? "true" : "false"; }
  void put(double number) { text_ += numberText(number); }
  void put(const Text& text) { quoted(text); }
  void put(Date date) { instance("Date", {{"millis", date.milliseconds}}); }
  void put(EnumMember member) { instance(member.type->name, {{"name", member.name()}}); }

  void put(const Bytes& bytes) {
    open("ByteArray");
    text_ += "\"arr\":[";
    join(bytes, ",", [this](std::uint8_t byte) { text_ += std::to_string(byte); });
    text_ += "]}";
  }

  void put(const List<Value>& values) {
    text_ += '[';
    join(values, ",", [this](const Value& value) { write(value); });
    text_ += ']';
  }

  void put(const Dict& values, std::string_view start = "{") {
    // Sorting pointers avoids copying the entries. The fixed order makes dicts with the same
    // content print alike, whatever order they were filled in.
    std::vector<const Dict::Entry*> entries;
    entries.reserve(values.size());
    for (const Dict::Entry& entry : values) entries.push_back(&entry);
    std::sort(entries.begin(), entries.end(), [](const auto* one, const auto* other) {
      return lessByUnits(one->first, other->first);
    });
    text_ += start;
    join(entries, " , ", [this](const auto* entry) { pair(entry->first, entry->second); });
    text_ += '}';
  }

  void put(const Record& record) {
    const RecordType& type = record.type();
    // A class's own text form replaces the listing of its fields entirely.
    if (type.text != nullptr) return own(type.name, [&] { return type.text(record.data()); });
    std::vector<const Field*> fields;
    for (const Field& field : type.fields()) {
      if (!field.name.starts_with("__")) fields.push_back(&field);
    }
    std::sort(fields.begin(), fields.end(), [](const auto* one, const auto* other) {
      return lessByUnits(one->name, other->name);
    });
    open(type.name);
    join(fields, " , ", [&](const auto* field) { pair(field->name, field->get(record.data())); });
    text_ += '}';
  }

  void put(const Ref<Object>& object) {
    const std::string name = classNameOf(typeid(*object));
    const auto* printable = dynamic_cast<const Printable*>(object.get());
    // Checked first, so that an object's own toString() wins over the generic forms below.
    if (printable != nullptr) return own(name, [&] { return printable->toString(); });
    if (const auto xml = object.as<XML>()) return instance("XML", {{"xmlStr", xml->markup()}});
    if (const auto shown = object.as<DisplayObject>()) {
      text_ += RT3_vs_RT2::getDisplayObjectDesc(shown);
      return;
    }
    text_ += "[object " + name + "]";
  }

  /// Calls an object's toString(), which may throw.
  template <class Function>
  void own(std::string_view className, const Function& toString) {
    try {
      // Appended only once toString() has returned, so a failure leaves no partial text before the
      // error message.
      text_ += toString();
    } catch (const std::exception& error) {
      if (settings_.isDoingTesting) throw;
      text_.append("ERROR in toString() method of ").append(className).append(" err=");
      text_ += RT3_vs_RT2::error2String(error);
    }
  }

  void open(std::string_view className) { text_.append("{ $").append(className).append("$ "); }

  template <class Items, class Function>
  void join(const Items& items, std::string_view separator, const Function& put) {
    bool first = true;
    for (const auto& item : items) {
      // exchange() returns the old flag, so only the first item goes without a separator.
      if (!std::exchange(first, false)) text_ += separator;
      put(item);
    }
  }

  void pair(std::string_view key, const Value& value) {
    quoted(key);
    text_ += ':';
    // Replaces the whole value, nested content included, without visiting it. The key alone
    // decides, so a new secret field needs its name in SECRETS.
    if (state_.hidesSecrets && QDRJSON::isSecret(key)) {
      text_ += "***";
    } else {
      write(value);
    }
  }

  void quoted(std::string_view text) {
    text_ += '"';
    std::size_t plain = 0;
    for (std::size_t i = 0; i < text.size(); ++i) {
      const char c = text[i];
      // Without the cast, UTF-8 bytes from 0x80 up would be negative where char is signed and be
      // taken for control characters.
      if (static_cast<unsigned char>(c) >= ' ' && c != '"' && c != '\\') continue;
      // Copies the run since the last escape in one piece. For a"b this appends a, then the
      // escaped quote; b follows after the loop.
      text_ += text.substr(plain, i - plain);
      plain = i + 1;
      escaped(c);
    }
    text_ += text.substr(plain);
    text_ += '"';
  }

  void escaped(char c) {
    // Kept tabs and newlines go out raw, which strict JSON forbids but QDRJSON::parse() accepts
    // inside quotes.
    const bool isKept =
        c == '\t' ? settings_.KEEP_TABS : (c == '\n' || c == '\r') && settings_.KEEP_NEWLINES;
    if (isKept) {
      text_ += c;
      return;
    }
    text_ += '\\';
    constexpr std::string_view MARKED = "\"\\\b\f\n\r\t";
    const std::size_t place = MARKED.find(c);
    if (place != MARKED.npos) {
      // This literal runs parallel to MARKED: a newline is at place 4 in both, giving the letter
      // n. Change them together.
      text_ += "\"\\bfnrt"[place];
      return;
    }
    constexpr const char* DIGITS = "0123456789abcdef";
    text_ += "u00";
    text_ += DIGITS[c >> 4];
    text_ += DIGITS[c & 15];
  }

  Writing& state_ = *writing;
  const QDRJSON::Settings& settings_ = *QDRJSON::settings;
  std::string text_;
};

}  // namespace

Text QDRJSON::stringify(const Value& value) {
  TextWriter writer;
  writer.write(value);
  return writer.take();
}

Text QDRJSON::logText(const Value& value) {
  // The flag holds for this call and for the toString() methods run within it; their own
  // stringify() calls see it too. The former value returns even if printing throws.
  const Restore restore(*writing);
  writing->hidesSecrets = true;
  return stringify(value);
}

bool QDRJSON::isSecret(std::string_view key) {
  return std::find(SECRETS.begin(), SECRETS.end(), key) != SECRETS.end();
}

Text QDRJSON::instanceToString(std::string_view className, const Dict& values) {
  TextWriter writer;
  // Goes to instance() directly, so the object itself adds no level of depth; each of its field
  // values does.
  writer.instance(className, values);
  return writer.take();
}

List<Text> QDRJSON::getSortedKeys(const Dict& object) {
  std::vector<Text> keys;
  for (const auto& [key, value] : object) keys.push_back(key);
  std::sort(keys.begin(), keys.end(), lessByUnits);
  return List<Text>(std::move(keys));
}

}  // namespace bg
