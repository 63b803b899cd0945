/*
 * Turns a hub method and its one argument into the JSON text of an invocation, numbered with
 * whatever counter the request holds when it is serialized.
 */
#include "tournaments/hub/signalr_request.h"

#include "runtime/formats/json.h"
#include "tournaments/hub/signalr_message.h"

namespace bg {

AbstractSignalrRequest::AbstractSignalrRequest(const Text& itsMethod, const Dict& argument)
    : hub(SignalRHubsEnum::TOURNAMENT), method(itsMethod), args{Value(jsonText(argument))} {}

Text AbstractSignalrRequest::serializeToUTF() const {
  using namespace SignalRMessageEnum;
  return jsonText(Dict{
      {COUNTER_FIELD, counter}, {HUB_FIELD, hub}, {METHOD_FIELD, method}, {ARGUMENTS_FIELD, args}});
}

}  // namespace bg
