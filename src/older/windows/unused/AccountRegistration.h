#pragma once
#include <future>
#include <optional>
#include <string>

// Asks the registration server for a new account: one line of text to and from it, on a thread of its own.
class AccountRegistration {
 public:
  enum Result { Unreachable, NotSent, Silent, Failed, Registered, Exists, Refused, Unclear };
  // The passwords are sent as digests.
  AccountRegistration(std::string host, uint16_t port, const std::string& account,
                      const std::string& password, const std::string& secondPassword);
  ~AccountRegistration() = default;  // waits for the thread, 5 s at most
  std::optional<Result> result();    // once

  static std::string request(const std::string& account, const std::string& password,
                             const std::string& secondPassword);

 private:
  std::future<Result> m_result;
};
