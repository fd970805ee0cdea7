#pragma once

#include <string>
#include <vector>

namespace Kas {

/// For developers: saves that the content brings, and files of the player's own.
struct SaveTools {
  /// The folders of saves in the running title's content.
  static std::vector<std::string> GetSaveDirs();
  /// Replaces all saves by those of some folders, one after the other, once the player agrees. Says so, and changes
  /// nothing, when there are none or one of their files is no save.
  static void Import(const std::vector<std::string>& folders);

  static void DeleteAll();         // and leads back from a page that still shows them
  static void AskForFolder();      // the whole story, or one of them
  static void AskForExportCode();  // a number under which the save server keeps one
  static void ExportAll();         // to "savedata1.bin" and so on beside the saves
  static void GoToPage();          // the save server's, in the system's browser
};

}  // namespace Kas
