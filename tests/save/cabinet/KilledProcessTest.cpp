#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "save/cabinet/FileStorage.h"
#include "save/cabinet/Logger.h"
#include "tests/FakePlatform.h"

namespace Kas::QuillonCabinet {
namespace {

constexpr uint64_t counter = 1, filling = 2;

int ReadCounter(const Cabinet& cabinet) { return std::atoi(std::string(cabinet.Get(counter).Text()).c_str()); }

/// Opens a store that is so small that it is rebuilt every few commits.
std::unique_ptr<Cabinet> Open(const std::string& path) {
  return std::make_unique<Cabinet>(std::make_shared<Cabinet::FileStorage>(path, 1024, 20'000, 2.0f, true));
}

/// Saves until the process is killed, and reports each save that has succeeded.
[[noreturn]] void SaveUntilKilled(const std::string& path, int reports) {
  auto cabinet = Open(path);
  for (int number = ReadCounter(*cabinet) + 1;; number++) {
    cabinet->Put(counter, std::to_string(number));
    cabinet->Put(filling, std::string(size_t(number % 7) * 700, 'x'));
    cabinet->Commit();
    if (write(reports, &number, sizeof number) != sizeof number) _exit(1);
  }
}

TEST(KilledProcessTest, LosesNothingThatWasReportedAsSaved) {
  auto& platform = FakePlatform::Install();
  auto path = (platform.GetDataFolder() / "savedata.qc").string();
  Logger::LogEnabled = false;
  int reported = 0;
  for (int round = 0; round < 200; round++) {
    int pipe[2];
    ASSERT_EQ(::pipe(pipe), 0);
    auto child = fork();
    if (child == 0) {
      close(pipe[0]);  // so that it ends with this process, whatever happens
      SaveUntilKilled(path, pipe[1]);
    }
    close(pipe[1]);
    for (int saves = 0; saves <= round % 5; saves++) ASSERT_EQ(read(pipe[0], &reported, sizeof reported), 4);
    usleep(unsigned(round * 37 % 1500));  // anywhere in the next save
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    while (read(pipe[0], &reported, sizeof reported) > 0) continue;
    close(pipe[0]);

    auto found = ReadCounter(*Open(path));
    ASSERT_TRUE(found == reported || found == reported + 1) << found << " in place of " << reported;
  }
  Logger::LogEnabled = true;
  platform.Remove();
}

}  // namespace
}  // namespace Kas::QuillonCabinet
