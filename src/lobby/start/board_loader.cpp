/*
 * Downloads a location's board and announces it on the app bus, with a wait running beside the
 * loader. The wait starts with the request and again with each progress event, so it limits the
 * silence between pieces of data and not the whole download. Completion, failure and cancelling
 * end the wait, while its expiry closes the loader and calls the caller's handler.
 */
#include "lobby/start/board_loader.h"

#include "app/app.h"
#include "app/helpers/static_gui.h"
#include "config/locations/level.h"
#include "framework/errors/my_error_handler.h"

namespace bg {

namespace {
const PerWorld<Logger> boardLoaderLog{"BoardLoader", 100};
const PerWorld<BoardLoader> theBoardLoader{};
}  // namespace

BoardLoader::BoardLoader() {
  loader_->listen(XLoader::PROGRESS, {this, &BoardLoader::expectData});
  loader_->listen(XLoader::COMPLETE, {this, &BoardLoader::onLoadComplete});
  loader_->listen(XLoader::ERROR, {this, &BoardLoader::onLoadFail});
}

Ref<BoardLoader> BoardLoader::getInstance() {
  return &*theBoardLoader;
}

void BoardLoader::load(const Ref<Level>& level, const Callback<>& onSilence) {
  // Once disposed, the loader is gone and a request is ignored without a callback.
  if (!loader_) return;
  onSilence_ = onSilence;
  expectData();
  loader_->load(level->boardUrl);
}

void BoardLoader::expectData() {
  data_->begin({this, &BoardLoader::giveUp});
}

/// A silent host is no error to report: the player goes back to the lobby, and may try again.
void BoardLoader::giveUp() {
  boardLoaderLog->error("no data: ", loader_->originalURL());
  loader_->close();
  onSilence_();
}

void BoardLoader::onLoadComplete() {
  // The wait ends first, or it could still give up on a board that has arrived.
  data_->end();
  if (*TEST_BOARD) return App::dispatchEvent(AppEvent::BOARD_LOADED, *TEST_BOARD);
  content = loader_->content().as<Container>();  // a board file's root is the board symbol
  // Art whose root is no container takes the same path as a failed download.
  if (!content) return onLoadFail({XLoader::ERROR, "The art holds no board"});
  App::dispatchEvent(AppEvent::BOARD_LOADED, content);
}

void BoardLoader::onLoadFail(const ErrorEvent& error) {
  data_->end();
  boardLoaderLog->error("onLoadFail: ", loader_->originalURL());
  MyErrorHandler::throwError("Failed to load Board, e=" + error.text);
}

void BoardLoader::cancel() {
  data_->end();
  if (loader_) loader_->close();
}

void BoardLoader::dispose() {
  if (!loader_) return;
  cancel();
  loader_ = nullptr;
  // The field is cleared as the art is taken off the display, so no reference to it stays here.
  StaticGUI::safeRemoveChild(std::exchange(content, nullptr));
}

}  // namespace bg
