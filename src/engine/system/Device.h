#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <variant>

namespace engine {

// What a platform can tell or do beside drawing and sound.
class Device {
 public:
  using Value = std::variant<std::monostate, bool, int, float, std::string>;
  virtual ~Device() = default;

  // Null: no such method, or an answer of another type. The desktop knows getAndroidVersion (int),
  // getDeviceRefreshRate, getBatteryLevel (floats; −1: no battery), getVersionCode, getInstallerPackage and
  // getStoragePath (texts; "": the writable folder).
  template <class T>
  std::optional<T> ask(const std::string& method, const std::string& text = "") {
    const Value answer = askValue(method, text);
    const T* value = std::get_if<T>(&answer);
    return value ? std::optional<T>(*value) : std::nullopt;
  }
  void provide(const std::string& method, std::function<Value(const std::string& text)>);

  // Shown above every scene, also across scene changes; several are queued. Returns at once; any thread.
  virtual void messageBox(const std::string& text, const std::string& title) = 0;
  // Only for a failed launch: frames run inside the call, and they delete objects without an owner.
  virtual void messageBoxAndWait(const std::string& text, const std::string& title) = 0;
  virtual bool openUrl(const std::string&) = 0;  // http and https only
  virtual void keepScreenOn(bool) = 0;
  virtual std::string versionName() const = 0;

 private:
  Value askValue(const std::string& method, const std::string& text);
  std::map<std::string, std::function<Value(const std::string&)>> m_methods;
};

}  // namespace engine
