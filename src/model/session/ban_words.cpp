#include "model/session/ban_words.h"

#include "framework/records/from_json.h"
#include "framework/texts.h"
#include "runtime/core/per_world.h"
#include "runtime/formats/reg_exp.h"

#include <optional>
#include <vector>

namespace bg {

namespace {

const PerWorld<std::optional<RegExp>> banned;

/// Compiles a pattern; nothing for one that is invalid, or that matches the empty text and so
/// everywhere.
std::optional<RegExp> compile(const Text& pattern) {
  try {
    RegExp expression(pattern, "gi");
    if (expression.replace("", "*").empty()) return expression;
  } catch (const Error&) {
    // The caller falls back on the literal words.
  }
  return std::nullopt;
}

Text literal(const Text& word) {
  return RegExp(R"([\\^$.|?*+()\[\]{}])", "g").replace(word, R"(\$&)");
}

std::optional<RegExp> anyOf(const std::vector<Text>& patterns) {
  return compile("(" + StaticFunctions::join(patterns, "|") + ")");
}

}  // namespace

void BanWords::init(const List<Value>& words) {
  if (!words) return;
  std::vector<Text> patterns;
  std::vector<Text> literals;
  for (const Value& entry : words) {
    const auto word = fromJson<Text>(entry);
    if (StaticFunctions::trim(word).empty()) continue;
    literals.push_back(literal(word));
    patterns.push_back(compile(word) ? word : literals.back());
  }
  if (patterns.empty()) return;
  *banned = anyOf(patterns);
  if (!*banned)
    *banned = anyOf(literals);  // valid patterns can clash, as two groups of one name do
}

Text BanWords::censor(const Text& text) {
  return *banned ? (*banned)->replace(text, "***") : text;
}

}  // namespace bg
