/*
 * Stores passwords in the desktop's keyring through libsecret. An item is found by the schema and
 * two attributes: readAll searches by the program alone and collects names and secrets in a map,
 * while write and remove also give the name. The calls block until the keyring answers and share
 * one GCancellable, by which cancel can end them from another thread.
 */
#include "engine/backend/secret/SecretKeyring.h"

#include <libsecret/secret.h>

#include <utility>

#include "engine/base/Log.h"

namespace engine {
namespace {

// The schema's name and the attributes' names are part of what is searched for. Changing one would
// leave passwords that are already stored unfound.
const SecretSchema kSchema{
    "zelclient.Password",
    SECRET_SCHEMA_NONE,
    {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"program", SECRET_SCHEMA_ATTRIBUTE_STRING}},
    0,
    {},
    {},
    {},
    {},
    {},
    {},
    {}};

// The release function is part of the type, so the pointer carries no extra state. unique_ptr
// doesn't call it for null.
template <auto release>
struct Releaser {
  template <class T>
  void operator()(T* object) const {
    release(object);
  }
};
template <class T, auto release>
using Owned = std::unique_ptr<T, Releaser<release>>;

// GLib wants the error pointer to be null when a call begins, so each operation has a Problem of
// its own.
class Problem {
 public:
  ~Problem() { g_clear_error(&m_error); }
  GError** place() { return &m_error; }
  const GError* error() const { return m_error; }

 private:
  GError* m_error = nullptr;
};

class SecretKeyring : public Keyring {
 public:
  explicit SecretKeyring(const std::string& program) : m_program(program) {}

  std::optional<std::map<std::string, std::string>> readAll() override {
    Problem problem;
    // Made without functions to free keys or values: the table only borrows the strings, and
    // m_program outlives it.
    const Owned<GHashTable, g_hash_table_unref> own(g_hash_table_new(g_str_hash, g_str_equal));
    g_hash_table_insert(own.get(), const_cast<char*>("program"), const_cast<char*>(m_program.c_str()));
    // Without SEARCH_ALL only one match would come back. UNLOCK may make the desktop ask the user
    // to open the keyring.
    const auto flags = static_cast<SecretSearchFlags>(SECRET_SEARCH_ALL | SECRET_SEARCH_UNLOCK);
    GList* const items =
        secret_password_searchv_sync(&kSchema, own.get(), flags, m_cancel.get(), problem.place());
    // No value means that the keyring failed. An empty map means that it holds nothing for this
    // program.
    if (failed(problem)) return std::nullopt;
    std::map<std::string, std::string> secrets;
    for (const GList* item = items; item; item = item->next) {
      auto* const entry = static_cast<SecretRetrievable*>(item->data);
      const Owned<GHashTable, g_hash_table_unref> marks(secret_retrievable_get_attributes(entry));
      const auto* name = static_cast<const char*>(g_hash_table_lookup(marks.get(), "name"));
      // No error is collected here: an item whose secret can't be read is skipped, and the others
      // are still returned.
      const Owned<SecretValue, secret_value_unref> value(
          secret_retrievable_retrieve_secret_sync(entry, m_cancel.get(), nullptr));
      const char* const secret = value ? secret_value_get_text(value.get()) : nullptr;
      // The map copies both strings, which belong to `marks` and `value` and end with this pass.
      // If a name occurs twice, the later item wins.
      if (name && secret) secrets[name] = secret;
    }
    g_list_free_full(items, g_object_unref);
    return secrets;
  }

  bool write(const std::string& name, const std::string& secret) override {
    Problem problem;
    // The first string is only the label that people see. The attributes decide the identity, so
    // storing a name again replaces its password.
    secret_password_store_sync(&kSchema, SECRET_COLLECTION_DEFAULT, (m_program + ": " + name).c_str(),
                               secret.c_str(), m_cancel.get(), problem.place(), "name", name.c_str(),
                               "program", m_program.c_str(), nullptr);
    return !failed(problem);
  }

  bool remove(const std::string& name) override {
    Problem problem;
    secret_password_clear_sync(&kSchema, m_cancel.get(), problem.place(), "name", name.c_str(), "program",
                               m_program.c_str(), nullptr);
    // If nothing matched, libsecret reports no error, so removing an unknown name succeeds.
    return !failed(problem);
  }

  // The cancellable isn't reset, so later calls fail at once too.
  void cancel() override { g_cancellable_cancel(m_cancel.get()); }

 private:
  bool failed(const Problem& problem) {  // logs only once: without a keyring every call fails the same way
    if (problem.error() && !std::exchange(m_logged, true))
      logLine(LogLevel::Info, "Passwords", problem.error()->message);
    return problem.error() != nullptr;
  }

  const std::string m_program;
  bool m_logged = false;
  const Owned<GCancellable, g_object_unref> m_cancel{g_cancellable_new()};
};

}  // namespace

std::unique_ptr<Keyring> makeKeyring(const std::string& program) {
  return std::make_unique<SecretKeyring>(program);
}

}  // namespace engine
