/*
 * Keeps the coins of one player in step with the service's results. Each balance goes through
 * setBalance(), which updates the user and raises the event, and the stake against the bot is
 * subtracted on reading. One wallet is current per world; init() disposes of the old one when the
 * user changes.
 */
#include "model/player/my_wallet.h"

#include "app/services/factory.h"
#include "config/static_config.h"
#include "framework/records/from_json.h"

#include <algorithm>

namespace bg {

namespace {

const PerWorld<Ref<MyWallet>> wallet;

}  // namespace

std::optional<Balance> Balance::from(const BGLoaderEvent& result, std::int32_t userId) {
  // A result without a request is taken to be about the own user.
  const std::int32_t owner =
      result.request ? result.request["userId"].as<std::int32_t>() : StaticConfig->my_user_id;
  const Value& data = result.data;
  if (owner != userId || data["wallet"].isNull()) return std::nullopt;
  return Balance{fromJson<std::int32_t>(data["wallet"]), fromJson<std::int32_t>(data["reserved"])};
}

void MyWallet::init(const Ref<User>& user) {
  // The same user keeps the wallet, with its listeners, stake and waiting callbacks.
  if (instance() && instance()->user_->id == user->id) return;
  iOS_Reset();
  *wallet = make<MyWallet>(user);
}

const Ref<MyWallet>& MyWallet::instance() {
  return *wallet;
}

void MyWallet::iOS_Reset() {
  // The local reference keeps the wallet alive while dispose() empties the slot that instance()
  // refers to.
  if (const Ref<MyWallet> old = instance()) old->dispose();
}

MyWallet::MyWallet(Ref<User> user)
    : user_(std::move(user)),
      walletBalance_(user_->tokensInLeague()),
      currentBalance_(walletBalance_) {
  service()->listen(BGLoaderEvent::COINS, {this, &MyWallet::gotCoins});
}

MyWallet::~MyWallet() = default;

std::int32_t MyWallet::currentBalance() const {
  // With 400 free coins and a stake of 450, the result is 0 and not -50.
  return std::max(currentBalance_ - singlePlayerBet_, 0);
}

void MyWallet::setBalance(std::int32_t walletBalance, std::int32_t currentBalance) {
  walletBalance_ = walletBalance;
  currentBalance_ = currentBalance;
  // The user is updated before the event, so listeners find the same amount in both.
  user_->setTokensInLeague(this->currentBalance());
  dispatch(MyWalletEvent(this->currentBalance(), walletBalance_));
}

void MyWallet::setSinglePlayerBet(std::int32_t bet) {
  singlePlayerBet_ = bet;
  // Sets the same balances again, so that the user and the listeners get the amount changed by the
  // stake.
  setBalance(walletBalance_, currentBalance_);
}

void MyWallet::getCoins(const Callback<>& callback) {
  if (callback) callbacks_.push_back(callback);
  service()->getCoins(user_->id);
}

void MyWallet::dispose() {
  service()->unlisten(BGLoaderEvent::COINS, {this, &MyWallet::gotCoins});
  // A wallet that is no longer the current one must not clear its successor.
  if (instance() == this) *wallet = nullptr;
}

/// A callback that is queued meanwhile waits for the next result.
void MyWallet::gotCoins(const BGLoaderEvent& result) {
  const std::optional<Balance> balance = Balance::from(result, user_->id);
  // Callbacks stay queued when the result is about another user or has no balance.
  if (!balance) return;
  setBalance(balance->wallet, balance->current());
  for (const Callback<>& callback : std::exchange(callbacks_, {})) callback();
}

}  // namespace bg
