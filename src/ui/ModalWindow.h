#pragma once

#include "ui/ScreenLocker.h"

namespace Kas {

/// A window that a button in it, or the back key, closes.
class ModalWindow : public Component, public ScreenLocker::IModalEventHandler {
 public:
  METHOD(Close);

  void OnModalOpen() override;
  void OnModalBackKeyPushed() override { Close(); }
};

}  // namespace Kas
