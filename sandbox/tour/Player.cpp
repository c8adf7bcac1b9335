#include "sandbox/tour/Player.h"

#include <cstdio>

#include "engine/engine.h"
#include "sandbox/realm/Realm.h"

namespace tour {
namespace {

constexpr float kSettle = 0.3f;  // boxes pop up, and figures appear a moment after their names
constexpr char kBoxButton[] = "Đồng ý";

void report(const char* outcome, const std::string& name) {
  std::printf("%s%s\n", outcome, name.c_str());
  std::fflush(stdout);
}

}  // namespace

Player::Player(engine::Tour& itsHands, fs::path itsData, fs::path itsHome, Time launch)
    : input(itsHands), data(std::move(itsData)), realmHome(std::move(itsHome)), m_launch(launch) {}

void Player::checkpoint(const std::string& name, const std::string& what) {
  if (!input.see(what, kPatience)) throw std::runtime_error(name + ": never seen: " + what);
  input.wait(kSettle);
  input.save(name);
  report(kPassed, name);
}

void Player::check(const std::string& name, bool holds) { report(holds ? kPassed : kFailed, name); }

void Player::see(const std::string& what) {
  if (!input.see(what, kPatience)) throw std::runtime_error("never seen: " + what);
}

void Player::waitUntil(const std::string& what, const std::function<bool()>& holds) {
  const float end = seconds() + kPatience;
  for (; !holds(); input.wait(0))
    if (seconds() > end) throw std::runtime_error("waited in vain until " + what);
}

// Buttons may act a frame later.
void Player::tap(const std::string& what) {
  see(what);
  input.tap(what);
  input.wait(0);
}

void Player::fill(const std::string& field, const std::string& text) {
  tap(field);
  input.eraseText();
  input.type(text);
}

void Player::closeBox() { tap(kBoxButton); }

void Player::tell(const std::string& order) { realm::tell(realmHome, order); }

int Player::count(const std::string& step) { return std::stoi(realm::tell(realmHome, "count " + step)); }

void Player::waitFor(const std::string& step, int times) {
  waitUntil("the realm came to " + step, [&] { return count(step) >= times; });
}

float Player::seconds() const {
  return std::chrono::duration<float>(std::chrono::steady_clock::now() - m_launch).count();
}

fs::path Player::folder() const { return fs::path(app().files.writableFolder()).parent_path(); }

}  // namespace tour
