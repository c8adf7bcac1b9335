#pragma once
#include <memory>
#include <optional>
#include <string>

namespace engine {

class Files;

// The player's settings, kept over restarts from flush() on and at the program's end.
class Store {
 public:
  explicit Store(Files&);
  ~Store();
  bool flag(const std::string& key, bool absent) const;
  int number(const std::string& key, int absent) const;
  float real(const std::string& key, float absent) const;
  std::string text(const std::string& key, const std::string& absent) const;
  void setFlag(const std::string& key, bool);
  void setNumber(const std::string& key, int);
  void setReal(const std::string& key, float);
  void setText(const std::string& key, const std::string&);
  void flush();

 private:
  struct Inside;
  std::unique_ptr<Inside> m_inside;
};

// Where the platform keeps secrets. Called off the main thread; may take its time.
class Keyring {
 public:
  virtual ~Keyring() = default;
  virtual std::optional<std::string> read(const std::string& name) = 0;  // empty: none, or no keyring
  virtual bool write(const std::string& name, const std::string& secret) = 0;
  virtual bool remove(const std::string& name) = 0;
};

// Passwords, protected by the platform. get and set work in memory; the keyring follows in the background.
class Passwords {
 public:
  explicit Passwords(std::unique_ptr<Keyring>);  // null: they last until the program ends
  ~Passwords();
  std::optional<std::string> get(const std::string& name) const;
  void set(const std::string& name, const std::string& password);
  void remove(const std::string& name);

 private:
  struct Inside;
  std::unique_ptr<Inside> m_inside;
};

}  // namespace engine
