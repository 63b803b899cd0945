#pragma once

#include "config/document/xml_params.h"

#include <cmath>

namespace bg {

// The small records of the configuration document. Those without an `update` are read field by
// field; a Value field keeps the document's shape.

/// The profile of users who are not known yet.
struct XML_UnknownUserTemplate {
  XML_params params;
};
FIELDS(XML_UnknownUserTemplate, params)

/// The own user.
struct XML_user_info {
  XML_params params;
  Text user_info_md5;
  Value welcome_bonus;  ///< amount, title, price, btn_text
  Value coupon;         ///< cpn_id
  Value vip;            ///< show, bg
  Text fb_id;

  void update(const Value& json);
};
FIELDS(XML_user_info, params, user_info_md5, welcome_bonus, coupon, vip, fb_id)
JSON_KEYS(XML_user_info, {"welcome_bonus", "wb"}, {"coupon", "cpn"})

/// The arguments that the client sends to the game server when it connects.
struct XML_extra_args {
  std::int32_t user_id = 0;
  std::int32_t issued_on = 0;
  std::int32_t can_reconnect_after_seconds = 0;
  std::int32_t wait_before_close_seconds = 0;
  Text md5;
};
FIELDS(XML_extra_args, user_id, issued_on, can_reconnect_after_seconds, wait_before_close_seconds,
       md5)

struct XML_customInitInfo {
  Value custom;  ///< settings, for T::custom
  Value i18n;    ///< translations, by the English text
};
FIELDS(XML_customInitInfo, custom, i18n)

struct XML_game_parameters {
  XML_customInitInfo customInitInfo;
  Text game_vxf_url;
};
FIELDS(XML_game_parameters, customInitInfo, game_vxf_url)

/// A chat line that is sent with one tap.
struct XML_taunt {
  Text title;
  Text mp3_url;
};
FIELDS(XML_taunt, title, mp3_url)

/// Whether a tip is still to be shown.
struct XML_tutorial {
  Text name;
  bool show = false;

  void update(const Value& json);
};
FIELDS(XML_tutorial, name, show)

struct XML_xp_info {
  std::int32_t xp = 0;
  std::int32_t level = 0;
  std::int32_t next_level_xp = 0;
};
FIELDS(XML_xp_info, xp, level, next_level_xp)

struct XML_opponent_rematch {
  std::int32_t max = 0;  ///< the number of matches per run up to which it shows
  double accept_rematch_probability = NAN;
};
FIELDS(XML_opponent_rematch, max, accept_rematch_probability)

/// The bot's chat lines, which it takes from the end of these lists.
struct XML_opponent_chat {
  List<Value> answers;
  List<Value> questions;
  double probabilty = NAN;
};
FIELDS(XML_opponent_chat, answers, questions, probabilty)

/// How the bot behaves.
struct XML_opponent {
  XML_opponent_rematch rematch;
  XML_opponent_chat chat;
  double double_cube_offer_auto_accept = NAN;
  double double_cube_offer_step = NAN;
  std::int32_t timer_delay =
      0;  ///< milliseconds until the bot replaces a missing opponent; 0: the default
};
FIELDS(XML_opponent, rematch, chat, double_cube_offer_auto_accept, double_cube_offer_step,
       timer_delay)

/// The dealer's tip that is taken from winnings.
struct XML_tip_to_dealer {
  double percentage = NAN;
  std::int32_t min_xp_level = 0;
  std::int32_t min_bet = 0;
};
FIELDS(XML_tip_to_dealer, percentage, min_xp_level, min_bet)

// Peers may send these; the document has none.

struct XML_leaderboard {
  Text vxf_url;
};
FIELDS(XML_leaderboard, vxf_url)

struct XML_leaderboard_top {
  Text vxf_url;
};
FIELDS(XML_leaderboard_top, vxf_url)

struct XML_slot_machine {
  Text vxf_url;
};
FIELDS(XML_slot_machine, vxf_url)

struct XML_entry {
  Text key;
  Text value;
};
FIELDS(XML_entry, key, value)

}  // namespace bg
