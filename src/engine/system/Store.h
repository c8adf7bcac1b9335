#pragma once
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

namespace engine {

class Files;

// The player's settings, kept over restarts from flush() on and at the program's end. Several clients may
// share the file: each writes only what it has changed, and takes over what the others have.
class Store {
 public:
  explicit Store(Files&);
  bool flag(const std::string& key, bool absent) const;
  int number(const std::string& key, int absent) const;
  float real(const std::string& key, float absent) const;
  std::string text(const std::string& key, const std::string& absent) const;
  void setFlag(const std::string& key, bool);
  void setNumber(const std::string& key, int);
  void setReal(const std::string& key, float);
  void setText(const std::string& key, const std::string&);
  bool flush();  // false: the file can't be written; the next call tries again

 private:
  void read();  // all but what has changed
  template <class T>
  T value(const std::string& key, T absent) const;

  Files& m_files;
  std::map<std::string, std::string> m_values;
  std::set<std::string> m_changed;  // since the file was read
};

// Where the platform keeps secrets. Called off the main thread; may ask the player and take its time.
class Keyring {
 public:
  virtual ~Keyring() = default;
  virtual std::optional<std::map<std::string, std::string>> readAll() = 0;  // by name; null: no keyring
  virtual bool write(const std::string& name, const std::string& secret) = 0;
  virtual bool remove(const std::string& name) = 0;
  virtual void cancel() = 0;  // any thread: running and later calls fail soon
};

// Passwords, protected by the platform. get and set work in memory; the keyring is read at the start and
// updated in the background. Without a keyring they last until the program ends. Any thread.
class Passwords {
 public:
  explicit Passwords(std::unique_ptr<Keyring>);  // null: none
  ~Passwords();
  std::optional<std::string> get(const std::string& name) const;
  void set(const std::string& name, const std::string& password);
  void remove(const std::string& name);

 private:
  struct Inside;
  std::unique_ptr<Inside> m_inside;
};

}  // namespace engine
