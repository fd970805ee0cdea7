#pragma once

#include "core/Singleton.h"

namespace Kas {

/// Reads "PlayerPrefs.txt" in the data folder when the program starts, and writes it on request.
class PlayerSlot : public MonoSingleton<PlayerSlot> {
 public:
  static void Flush();
  static void DeleteFile();  // the table in memory stays

 private:
  void Start() override;
};

}  // namespace Kas
