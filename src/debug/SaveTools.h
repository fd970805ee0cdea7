#pragma once

#include <string>
#include <vector>

namespace Kas {

/// For developers: imports saves from the content or the save server, and exports the player's own.
struct SaveTools {
  /// The folders of saves in the current title's content.
  static std::vector<std::string> GetSaveDirs();
  /// Replaces all saves with those of some folders, one after the other, once the player agrees. Says so, and changes
  /// nothing, when there are none or one of their files is no save.
  static void Import(const std::vector<std::string>& folders);

  static void DeleteAll();         // and leads back from a page that still shows them
  static void AskForFolder();      // which saves to import: those of the whole story, or of one folder
  static void AskForExportCode();  // imports a save that the save server keeps under a number
  static void ExportAll();         // to "savedata0.bin" and so on beside the saves
  static void OpenServerPage();    // the save server's, in the system's browser
};

}  // namespace Kas
