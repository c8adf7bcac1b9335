#pragma once
#include <optional>
#include <vector>

#include "older/windows/kit/OlderDialog.h"

// Small dialogs about the storage's password, a number of up to ten digits. Nothing that is typed here is
// written to a log.
class ChestPasswordDialog : public OlderDialog {
 public:
  struct Form {
    const char* panel;
    std::vector<Vec2> fields;
    const char *confirm, *cancel;  // sprites of the keys
    Vec2 keys;                     // of the cancel key, from the middle of the panel's lower edge
  };
  bool init(const Form&);

  // The number that goes to the server. Nothing: the text is no password; a new one isn't 0 either, which
  // would remove the password.
  static std::optional<int> codeOf(const std::string& text, bool isNew);

 protected:
  ~ChestPasswordDialog() override;
  virtual void confirm() = 0;  // sends the request, or says why not
  std::string text(size_t field) const { return m_fields[field]->text(); }
  std::optional<int> code(size_t field, bool isNew = false);       // says why there is none
  std::optional<int> repeated(size_t field, const char* refusal);  // the new one, typed twice
  void finish() { buttonCallBackFunc(); }

 private:
  std::vector<WeakPtr<EditBox>> m_fields;
};

template <class Dialog>
class ChestPassword : public ChestPasswordDialog {
 public:
  static Dialog* create() { return make<Dialog>(); }
};

struct KuiLockChestVN : ChestPassword<KuiLockChestVN> {  // sets the first password
  bool init();
  void confirm() override;
};
struct KuiChangeLockChestVN : ChestPassword<KuiChangeLockChestVN> {
  bool init();
  void confirm() override;
};
struct KuiDelLockChestVN : ChestPassword<KuiDelLockChestVN> {
  bool init();
  void confirm() override;
};
struct KuiUnLockChestVN : ChestPassword<KuiUnLockChestVN> {
  bool init();
  void confirm() override;
};
