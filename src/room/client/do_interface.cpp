/*
 * Turns an event record into a call on a DoInterface, with the event's fields as arguments.
 * dispatch() tries the rows of a table in order and stops at the first whose event class matches.
 */
#include "room/client/do_interface.h"

#include "framework/errors/assertions.h"

namespace bg {

namespace {

using Route = bool (*)(const Record& event, DoInterface& target);

/// Calls the operation with these fields of the event; false when the event is of another class.
template <class Event, auto operation, auto... fields>
bool route(const Record& event, DoInterface& target) {
  if (!event.is<Event>()) return false;
  // Events routed without fields, such as DoChooseToLose, expand to an empty argument list and
  // leave this name unused.
  [[maybe_unused]] const auto& asked = event.as<Event>();
  (target.*operation)(asked.*fields...);
  // True means that the class matched and the operation was called; it says nothing about the
  // operation's outcome.
  return true;
}

// In each row the fields must stand in the order of the operation's parameters. Two of the same
// type could be swapped without a compile error. A new event class needs a row here to reach its
// operation.
constexpr Route ROUTES[] = {
    route<DoSendSerializable, &DoInterface::doSendSerializable, &DoSendSerializable::serializable>,
    route<DoSendChat, &DoInterface::doSendChat, &DoSendChat::line>,
    route<DoMuteTaunt, &DoInterface::doMuteTaunt, &DoMuteTaunt::is_mute>,
    route<DoChatIsInFocus, &DoInterface::doChatIsInFocus, &DoChatIsInFocus::is_in_focus>,
    route<DoOpenUserStatistics, &DoInterface::doOpenUserStatistics, &DoOpenUserStatistics::user>,
    route<DoSetPrivateChat, &DoInterface::doSetPrivateChat, &DoSetPrivateChat::user,
          &DoSetPrivateChat::is_private>,
    route<DoBlock, &DoInterface::doBlock, &DoBlock::user, &DoBlock::is_block>,
    route<DoPunish, &DoInterface::doPunish, &DoPunish::user, &DoPunish::explanation,
          &DoPunish::severity, &DoPunish::how_long_seconds>,
    route<DoClickedChat, &DoInterface::doClickedChat, &DoClickedChat::line>,
    route<DoEnterRoom, &DoInterface::doEnterRoom, &DoEnterRoom::room>,
    route<DoLoadRoomsXML, &DoInterface::doLoadRoomsXML>,
    route<DoOpenTable, &DoInterface::doOpenTable, &DoOpenTable::tableInfo, &DoOpenTable::myInfo,
          &DoOpenTable::max_users, &DoOpenTable::can_sit_freely, &DoOpenTable::is_visible>,
    route<DoClickedTable, &DoInterface::doClickedTable, &DoClickedTable::table,
          &DoClickedTable::action>,
    route<DoEnterGame, &DoInterface::doEnterGame, &DoEnterGame::tableInfo>,
    route<DoSendOffer, &DoInterface::doSendOffer, &DoSendOffer::offer>,
    route<DoChooseToLose, &DoInterface::doChooseToLose>,
    route<DoJumpToMove, &DoInterface::doJumpToMove, &DoJumpToMove::move_num>,
    route<DoSetAutoJumpSpeed, &DoInterface::doSetAutoJumpSpeed, &DoSetAutoJumpSpeed::speed>,
};

}  // namespace

void DoDispatch::dispatch(const Record& event, DoInterface& target) {
  if (!event) StaticFunctions::throwError("null event!");
  // An event that matches no row is dropped silently, whereas a null one throws above.
  for (const Route route : ROUTES) {
    if (route(event, target)) return;
  }
}

}  // namespace bg
