/*
 * Start-up registration that makes the records and enumerations of rooms, tables, chat and the
 * match known by type, and then hands EnumMessage its text formatter. RoomLogic::initStatic runs
 * it before the first session is created.
 */
#include "room/client/init_code.h"

#include "framework/records/serializable_class.h"
#include "protocol/catalogue.h"
#include "room/client/do_interface.h"
#include "room/texts/message2string.h"

namespace bg {

void initCode() {
  SerializableClass::registerAll<BetChanged, AgreementData, User, PlayerBet, ChatLine, TableInfo,
                                 TableUserInfo>();
  SerializableClass::registerAll<EnumConnection, ChatLineType, EnumChangeType, EnumVexelType,
                                 EnumGameStartScenario, EnumTableAction, EnumAgreementAction,
                                 EnumDisplayMessageType, EnumMessage>();
  Catalogue::registerAll();
  // The structs of do_interface.h are named one by one, so a new request has to be added to this
  // list by hand.
  SerializableClass::registerAll<
      DoSendSerializable, DoSendChat, DoMuteTaunt, DoChatIsInFocus, DoOpenUserStatistics,
      DoSetPrivateChat, DoBlock, DoPunish, DoClickedChat, DoEnterRoom, DoLoadRoomsXML, DoOpenTable,
      DoClickedTable, DoEnterGame, DoSendOffer, DoChooseToLose, DoJumpToMove, DoSetAutoJumpSpeed>();
  // Likewise for events.h, including the events that nothing sends.
  SerializableClass::registerAll<GotConfigXML, GotUserChanged, GotChatLine, GotDisplayMessage,
                                 GotCloseDisplayMessage, GotPunished, GotRoomList,
                                 GotConnectedToRoom, GotCanOpenTable, GotTableChanged,
                                 GotConnectedToGame, GotLocalConnectionEstablished,
                                 GotDisableOffers, GotMoveNum, GotMatchOverAnimationsFinished>();
  EnumMessage::setFormatter(&Message2String::textOf);
}

}  // namespace bg
