#pragma once

#include "ui/ScreenLocker.h"

namespace Kas {

/// A window that is closed by its own button or by the back key.
class ModalWindow : public Component, public ScreenLocker::IModalEventHandler {
 public:
  METHOD(Close);

  void OnModalOpen() override;
  void OnModalBackKeyPushed() override { Close(); }
};

}  // namespace Kas
