#pragma once

#include "content/InitializeDownloadPanel.h"

namespace Kas {

/// The start of the program: brings content, master data and the game to life, and then goes.
class InitializeScene : public Component {
 public:
  FIELD(Ref<InitializeDownloadPanel>, DownloadPanel);

  SETTING(std::string, StartUrl);  // the first page; none: the title page

  void Start() override { Run(Initialize()); }

 private:
  Task Initialize();
};

}  // namespace Kas
