/*
 * Runs a realm until a signal stops it, sends a command to a running one, or scrambles an address,
 * as the first argument says. A failure in any of them reaches main() as an exception and gives
 * exit code 1; wrong usage gives 2.
 */
#include <arpa/inet.h>
#include <malloc.h>
#include <sys/stat.h>

#include <csignal>
#include <cstdio>

#include "sandbox/data/Scrambled.h"
#include "sandbox/realm/Realm.h"

namespace {

constexpr char kUsage[] =
    "usage: realm serve HOME DATA       runs until it is stopped\n"
    "       realm tell HOME COMMAND...  sends a command to the realm that runs there\n"
    "       realm scramble INI ADDRESS  prints an address for the older game's server list; INI: your "
    "client.ini\n";

// An answer holds a whole file. Left alone, the C library keeps that much for each thread.
void returnLargeBlocksToSystem() {
#ifdef __GLIBC__
  // From 1 MiB on, blocks get a mapping of their own, which free() hands back at once.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);
#endif
}

void serve(const std::string& home, const std::string& data) {
  returnLargeBlocksToSystem();
  umask(S_IRWXG | S_IRWXO);  // letters, and the digests of passwords
  sigset_t stopSignals;
  sigemptyset(&stopSignals);
  for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaddset(&stopSignals, signal);
  // Must precede the Realm, as threads inherit the mask. In a thread without it, a signal would
  // end the process instead of waking sigwait().
  pthread_sigmask(SIG_BLOCK, &stopSignals, nullptr);  // for the realm's threads too
  setSettings(Settings(realm::readFile(data + "/packaged/client.ini")));
  realm::Realm realm({.data = data, .home = home, .fixedPorts = true});
  int signal = 0;
  sigwait(&stopSignals, &signal);
  realm.stop();
  // The realm's destructor runs after this. If it takes longer than a second, this thread ends the
  // process with code 0.
  std::thread([] {  // don't wait for clients that are still connected
    std::this_thread::sleep_for(std::chrono::milliseconds(1000));
    std::_Exit(0);
  })
      .detach();
}

}  // namespace

int main(int count, char** given) try {
  const std::vector<std::string> words(given, given + count);
  if (count == 4 && words[1] == "serve") {
    serve(words[2], words[3]);
  } else if (count >= 4 && words[1] == "tell") {
    std::string command = words[3];
    for (size_t i = 4; i < words.size(); ++i) command += " " + words[i];
    std::puts(realm::tell(words[2], command).c_str());
  } else if (count == 4 && words[1] == "scramble") {
    setSettings(Settings(realm::readFile(words[2])));
    // Accepts only four numbers with dots; a host name throws.
    if (in_addr address{}; inet_pton(AF_INET, words[3].c_str(), &address) != 1)
      throw std::runtime_error(words[3] + " is no IPv4 address in numbers");
    std::puts(scrambled(words[3]).c_str());
  } else {
    std::fputs(kUsage, stderr);
    return 2;
  }
  return 0;
} catch (const std::exception& problem) {
  std::fprintf(stderr, "%s\n", problem.what());
  return 1;
}
