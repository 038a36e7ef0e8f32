#pragma once

#include <cstdio>
#include <memory>
#include <string>

/// The real program, on its own clock and with its own loop, drawing into a window that nobody sees.
class RealGame {
 public:
  RealGame(const std::string& windowSize, const std::string& dataFolder);
  ~RealGame();

  bool AwaitHomeScreen();  ///< false when the program has ended before
  int Quit();              ///< how it ended, as waitpid tells it
  const std::string& GetLog() const { return m_log; }

 private:
  bool ReadLine();

  int m_process = 0;
  std::unique_ptr<FILE, decltype(&fclose)> m_output{nullptr, fclose};
  std::string m_log;
};
