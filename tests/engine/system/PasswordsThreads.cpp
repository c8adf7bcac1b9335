/*
 * Runs Passwords over a keyring that can be held up, and over the one from makeKeyring(), to check
 * that a slow read neither undoes newer changes nor delays the end of the program. In the first
 * two tests the Vault is shared between the test's thread and the one that calls the SlowKeyring.
 * The inner blocks matter: they destroy Passwords before its results are examined.
 */
#include <gtest/gtest.h>

#include <atomic>
#include <mutex>
#include <thread>

#include "engine/backend/secret/SecretKeyring.h"
#include "engine/system/Folder.h"

namespace engine {
namespace {

struct Vault {  // the keyring's contents, which outlive the keyring object
  std::mutex lock;
  std::map<std::string, std::string> secrets;
  std::atomic<bool> open = true;  // while false, the keyring waits for the player
};

class SlowKeyring : public Keyring {
 public:
  explicit SlowKeyring(Vault& vault) : m_vault(vault) {}
  std::optional<std::map<std::string, std::string>> readAll() override {
    while (!m_vault.open && !m_cancelled) std::this_thread::yield();
    // Taken only after the wait, so that write() and remove() aren't blocked while the vault is
    // closed.
    std::lock_guard guard(m_vault.lock);
    // A cancelled read gives nullopt, not an empty map, which would mean a keyring without
    // secrets.
    return m_cancelled ? std::nullopt : std::optional(m_vault.secrets);
  }
  bool write(const std::string& name, const std::string& secret) override {
    std::lock_guard guard(m_vault.lock);
    m_vault.secrets[name] = secret;
    return true;
  }
  bool remove(const std::string& name) override {
    std::lock_guard guard(m_vault.lock);
    return m_vault.secrets.erase(name) > 0;
  }
  // Releases readAll() even if the vault never opens. The flag is atomic because the waiting
  // thread can't call this itself.
  void cancel() override { m_cancelled = true; }

 private:
  Vault& m_vault;
  std::atomic<bool> m_cancelled = false;
};

// Polls at most 1000 times with pauses of 5 ms, so for about five seconds, then checks once more:
// a reply that never comes fails the test instead of hanging it.
void waitFor(const std::function<bool()>& done) {
  for (int i = 0; i < 1000 && !done(); ++i) std::this_thread::sleep_for(std::chrono::milliseconds(5));
  EXPECT_TRUE(done());
}

TEST(PasswordsThreads, ALateKeyringReplyDoesNotOverwriteNewPasswords) {
  Vault vault{.secrets = {{"old", "1"}, {"changed", "1"}, {"removed", "1"}}, .open = false};
  {
    Passwords passwords(std::make_unique<SlowKeyring>(vault));
    // The vault is closed, so the constructor must have returned without waiting for the read.
    EXPECT_FALSE(passwords.get("old"));
    passwords.set("changed", "2");
    passwords.remove("removed");
    EXPECT_EQ(passwords.get("changed"), "2");
    vault.open = true;
    waitFor([&] { return passwords.get("old").has_value(); });
    EXPECT_EQ(passwords.get("changed"), "2");
    EXPECT_FALSE(passwords.get("removed"));
    passwords.set("last", "3");
  }
  // The destructor must have delivered "last". It also makes it possible to read the map here
  // without its lock.
  EXPECT_EQ(vault.secrets,
            (std::map<std::string, std::string>{{"old", "1"}, {"changed", "2"}, {"last", "3"}}));
}

TEST(PasswordsThreads, TheProgramEndsWhileThePlayerIsAskedToUnlock) {
  Vault vault{.open = false};
  const auto before = std::chrono::steady_clock::now();
  {
    const Passwords passwords(std::make_unique<SlowKeyring>(vault));
  }
  // The vault stays closed, so a read in progress can return only through cancel().
  EXPECT_LT(std::chrono::steady_clock::now() - before, std::chrono::seconds(10));
}

TEST(PasswordsThreads, SurviveARestartAndCannotBeReadInTheirFile) {
  const Folder folder;
  const std::string file = folder.path() + "keyring";
  setenv("SECRET_BACKEND", "file", 1);
  setenv("SECRET_FILE_TEST_PATH", file.c_str(), 1);
  setenv("SECRET_FILE_TEST_PASSWORD", "x", 1);
  {
    Passwords passwords(makeKeyring("game"));
    passwords.set("account", "bí mật của tôi");
    passwords.set("other", "1");
    passwords.remove("other");
  }
  // Without this, a file that was never written would pass the next check.
  EXPECT_FALSE(folder.read("keyring").empty());
  EXPECT_EQ(folder.read("keyring").find("bí mật"), std::string::npos);
  const Passwords passwords(makeKeyring("game"));
  waitFor([&] { return passwords.get("account").has_value(); });
  EXPECT_EQ(passwords.get("account"), "bí mật của tôi");
  EXPECT_FALSE(passwords.get("other"));
  // Requires a successful read without entries; nullopt, a failed read, doesn't pass.
  const auto foreign = makeKeyring("another game")->readAll();
  EXPECT_TRUE(foreign && foreign->empty());
}

}  // namespace
}  // namespace engine
