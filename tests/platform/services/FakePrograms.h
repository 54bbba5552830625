// Stands in for the desktop's own programs: writes down how each was called instead of doing anything.
#pragma once

#include <cstdlib>
#include <string>
#include <vector>

#include "NewInstall.h"
#include "platform/services/Files.h"
#include "platform/services/ProgramsInternal.h"

struct FakePrograms {
  NewInstall install;
  std::string path = std::getenv("PATH");

  explicit FakePrograms(const std::vector<std::string>& names) {
    // One line for each call, its words in brackets.
    std::string script = "#!/bin/sh\nline=\"[${0##*/}]\"\nfor word; do line=\"$line[$word]\"; done\n" +
                         ("printf '%s\\n' \"$line\" >> " + install.folder + "/calls\n");
    for (const std::string& name : names) {
      platform::writeFile(install.folder + "/bin/" + name, script);
      std::filesystem::permissions(install.folder + "/bin/" + name, std::filesystem::perms::owner_all);
    }
    setenv("PATH", (install.folder + "/bin").c_str(), 1);
    platform::startProgramsWithoutWindow(true);
  }
  ~FakePrograms() {
    platform::startProgramsWithoutWindow(false);
    setenv("PATH", path.c_str(), 1);
  }

  // All calls so far, once there are that many lines; what there is after two seconds otherwise.
  std::string calls(int lines) const {
    std::string file = install.folder + "/calls", text;
    for (int wait = 0; wait < 400; ++wait) {
      text = platform::fileExists(file) ? platform::readFile(file) : "";
      if (std::count(text.begin(), text.end(), '\n') >= lines) break;
      usleep(5000);
    }
    return text;
  }
};
