#pragma once

#include "runtime/formats/json.h"
#include "runtime/network/http.h"

namespace bg {

/// The JSON with which the local server's API has answered; null for any kind of failure.
inline Value replyOf(const HttpAnswer& answer) {
  if (answer.status != 200 || !answer.failure.isNull()) return {};
  try {
    const Value reply = parseJson(answer.text());
    return reply["status"] == Value("error") ? Value() : reply;
  } catch (const Error&) {
    return {};
  }
}

}  // namespace bg
