/*
 * Declares small messages of a board game with dice, moves and scores. Those starting with API_Do
 * count as requests, as handlerName turns API_Do_cancel into do_cancel; the API_Got ones do not.
 * Each MESSAGE line gives the id by which the catalogue finds the class, and the order of the
 * fields.
 */
#pragma once

#include "protocol/message.h"
#include "protocol/records.h"

namespace bg {

// The messages of an older board protocol, which servers may still send.

struct API_Do_graphic_command_without_enum {
  std::int32_t movie_id = 0;
  Text func_name;
  // The arguments are Values in a list of open length, as the function is named only at run time.
  List<Value> func_args;
};
MESSAGE(-105, API_Do_graphic_command_without_enum, movie_id, func_name, func_args)

struct API_Got_graphic_command {
  List<Value> new_movie_parents;
  List<Value> new_movie_name_ids;
  List<Value> graphic_commands;
};
MESSAGE(-104, API_Got_graphic_command, new_movie_parents, new_movie_name_ids, graphic_commands)

struct API_Got_save_graphic_command {
  List<Value> arr;
  std::int32_t pos = 0;
};
MESSAGE(-103, API_Got_save_graphic_command, arr, pos)

struct API_Got_old_move_turn_of {
  bool is_white = false;
};
MESSAGE(-102, API_Got_old_move_turn_of, is_white)

struct API_Got_no_available_moves {
  bool is_white = false;
};
// The id stands apart from its neighbours, -102 and -101. Its sign matters, as 4 is
// API_DoAllSetMove.
MESSAGE(-4, API_Got_no_available_moves, is_white)

struct API_Got_score {
  std::int32_t white_score = 0;
  std::int32_t black_score = 0;
};
// White comes first; both scores are integers, so a swapped order would compile and exchange them.
MESSAGE(-101, API_Got_score, white_score, black_score)

struct API_Got_move_number {
  std::int32_t current_move_num = 0;
  std::int32_t total_moves_num = 0;
};
MESSAGE(-100, API_Got_move_number, current_move_num, total_moves_num)

struct API_Got_can_cancel_move {
  bool is_enabled = false;
};
MESSAGE(-99, API_Got_can_cancel_move, is_enabled)

struct API_Do_cancel {};
MESSAGE(-98, API_Do_cancel)

struct API_Got_can_roll_dice {
  bool is_enabled = false;
};
MESSAGE(-97, API_Got_can_roll_dice, is_enabled)

struct API_Do_roll_dice {};
MESSAGE(-96, API_Do_roll_dice)

struct API_Do_automatic_roll {
  bool is_automatic = false;
};
MESSAGE(-95, API_Do_automatic_roll, is_automatic)

struct API_Do_chess_3D_or_2D {
  bool is_3D = false;
};
MESSAGE(-94, API_Do_chess_3D_or_2D, is_3D)

struct API_Do_make_move_animations {
  bool with_animation = false;
};
// This message and the next two have the same single field, so only the id tells which animations
// are meant.
MESSAGE(-93, API_Do_make_move_animations, with_animation)

struct API_Do_make_dice_animations {
  bool with_animation = false;
};
MESSAGE(-92, API_Do_make_dice_animations, with_animation)

struct API_Do_make_animations_on_forward {
  bool with_animation = false;
};
MESSAGE(-91, API_Do_make_animations_on_forward, with_animation)

}  // namespace bg
