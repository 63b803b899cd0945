/*
 * Runs a complete client against a server and lets it play by itself. The constructor builds the
 * room logic, the random game and the Screen inside one World and then enters a room; from there,
 * events drive Screen. It opens a table, takes a seat once a second player is there, offers a
 * match when all are connected, and offers again until the wanted number is played. Then it
 * disconnects, which hasLeft reports.
 */
#include "tests/room/player.h"

#include "config/static_config.h"
#include "protocol/requests.h"
#include "room/client/disconnect.h"

#include <gtest/gtest.h>

namespace bg {

/// Stands in for the lobby and the game screen.
class Player::Screen final : public Object, public RoomGraphicsI {
 public:
  Screen(const Setup& setup, std::vector<std::string>& troubles)
      : setup_(setup), troubles_(troubles) {}

  Text getName() const override { return "Screen"; }

  void passEvent(const Record& event) override {
    if (event.is<GotConnectedToRoom>()) {
      // Opens a table only if the event names a room.
      if (event.as<GotConnectedToRoom>().current_room) openTable();
    } else if (event.is<GotTableChanged>()) {
      tableChanged(event.as<GotTableChanged>());
    } else if (event.is<Got_new_match>()) {
      begin();
    } else if (event.is<GotChatLine>()) {
      const ChatLine& line = event.as<GotChatLine>().chatLine;
      chat += std::to_string(line.from_user->id) + ": " + line.line.as<Text>() + "\n";
    } else if (event.is<Got_stakes_changed>()) {
      chat += "for " + event.as<Got_stakes_changed>().pot.encode() + "\n";
    } else if (event.is<GotMatchOverAnimationsFinished>()) {
      // Takes the reason of the first finished player and keeps only that of the latest match.
      reason = event.as<GotMatchOverAnimationsFinished>().info.finishedPlayers.first().reason;
      end();
    } else if (event.is<GotDisplayMessage>()) {
      troubles_.emplace_back(event.as<GotDisplayMessage>().message.name());
    }
  }

  bool hasLeft = false;
  std::string chat;
  EnumMatchOver reason;

 private:
  static RoomLogic& room() { return *RoomLogic::SINGLETON(); }

  void openTable() {
    // A match string other than RANDOM marks the table as one with an invitation.
    const bool isPrivate = setup_.matchString != TableInfo::RANDOM;
    room().doOpenTable({.autoMatch = setup_.matchString, .isSentInvitation = isPrivate}, {}, 2,
                       true, true);
  }

  void tableChanged(const GotTableChanged& change) {
    const Ref<Table>& table = change.table;
    // Tables of others are skipped, and so is the own one until a second player sits there.
    if (!table->hasUser(setup_.userId) || table->playersNum() < 2) return;
    // Table changes keep coming while the game channel connects, so isSeated_ keeps the player
    // from entering twice. In the same way players_, null until the first offer, keeps that offer
    // from being repeated.
    if (room().getGameChannelState() == EnumConnection::NOT_CONNECTED && !isSeated_) {
      isSeated_ = true;
      room().doEnterGame(table->getFromTableXML());
    } else if (table->isAllPlayersConnected() && players_.isNull()) {
      players_ = table->getPlayerIds();
      isOwner_ = table->getFirstOwner()->id == setup_.userId;
      table_ = table;
      offer();
    }
  }

  void offer() {
    room().doSendOffer(Do_agree_new_match{.shuffle_player_ids = true,
                                          .players_user_id = players_,
                                          .seconds_per_move = 60,
                                          .oldBoardGameName = ""});
  }

  void begin() {
    room().doSendChat("match " + std::to_string(++matches_));
    const Stake stake = Stake::createStakeFromTokens(50);
    room().doSendOffer(Do_agree_on_stakes{{{players_[0], stake}, {players_[1], stake}}});
    // With no patience the match is played to its end; otherwise the player gives up after that
    // many milliseconds.
    if (setup_.patience > 0) {
      ErrorHandler::myTimeout("resign", {this, [] { room().doChooseToLose(); }}, setup_.patience);
    }
    // The table and the lobby are left only once, in the first match. Later matches are agreed on
    // over the game channel, with the players kept in players_.
    if (matches_ > 1) return;
    // Closes the table before leaving the room it belongs to.
    if (isOwner_) table_->sendClose();
    room().doEnterRoom(nullptr);
  }

  void end() {
    if (matches_ < setup_.matches) return offer();
    // A last chat line may still be in flight.
    ErrorHandler::myTimeout("leave", {this, &Screen::leave}, 2000);
  }

  void leave() {
    // hasLeft turns true only when the disconnect calls back, not when it is asked for.
    Disconnect->disconnect({this, [this] { hasLeft = true; }});
  }

  const Setup setup_;
  std::vector<std::string>& troubles_;
  bool isSeated_ = false;
  bool isOwner_ = false;
  Ref<Table> table_;
  List<std::int32_t> players_;
  std::int32_t matches_ = 0;
};

Player::Player(const Setup& setup)
    : world_({.clock = setup.clock,
              .network = &setup.network,
              .seed = static_cast<std::uint64_t>(setup.userId)}) {
  // Captures by value, which copies setup itself: the handler stays in use after the constructor
  // has returned, when the argument may be gone.
  world_.onError([=](const Error& error) {
    ADD_FAILURE() << "Player " << setup.userId << ": " << error.message();
  });
  world_.run([&] {
    RoomLogic::initStatic(Dict::make(), "http://127.0.0.1/backgammon", &world_.stage());
    const Dict profile{{"name", "Player " + std::to_string(setup.userId)}, {"tokens", "7:1000:"}};
    const Dict session{{"user_id", setup.userId},
                       {"can_reconnect_after_seconds", 1},
                       {"wait_before_close_seconds", 45}};
    const Dict config{{"league_stage_id", "7"},
                      {"user_info", Dict{{"params", profile}}},
                      {"extra_args", session}};
    const Ref<RoomLogic> room = RoomLogic::createRoomLogic(Dict{{"config", config}});
    room->doEnterGame(nullptr);
    game_ = make<RandomPlayer>();
    game_->send(API_DoRegisterOnServer{});
    screen_ = make<Screen>(setup, troubles_);
    // The screen must be attached before doEnterRoom, or it could miss the event that makes it
    // open a table.
    room->addGraphics(screen_);

    const auto place = make<XML_room>();
    place->room_id = setup.room;
    place->all_java_ips = setup.server;
    place->max_users = 2;
    place->game_kind = EnumGameKind::ClientBoard;
    room->doEnterRoom(place);
  });
}

// Game and room are reset first and the references dropped after that, all inside the World they
// were made in, which is still alive here.
Player::~Player() {
  world_.run([&] {
    game_->iOS_Reset();
    RoomLogic::SINGLETON()->iOS_Reset();
    game_ = nullptr;
    screen_ = nullptr;
  });
}

bool Player::hasLeft() {
  return screen_->hasLeft;
}

bool Player::isPlaying() {
  return game_->isGameInProgress();
}

// Joins the moves of all matches with the chat and stakes as this player saw them.
std::string Player::story() {
  return game_->record() + "\n" + screen_->chat;
}

EnumMatchOver Player::lastReason() {
  return screen_->reason;
}

}  // namespace bg
