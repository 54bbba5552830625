// The panel that asks for consent to advertising and analytics. It covers the menu until the player has answered once.
#pragma once

#include "platform/platform.h"

class PrivacyPolicyController : public Component {
 public:
  static inline Event<> _privacyPolicyCallBack;  // never raised

  Ref<CanvasGroup> privacyPolicyCanvas;
  Ref<Button> accept, close;
  Ref<Button> privacyPolicy, termsofService;  // hidden while their addresses are placeholders

  void OpenPrivacyPolicy();  // shows the panel if the question is open, and hides it otherwise
  bool isAsking() const;
  // Keeps the answer. Accepting starts the services that were waiting for it.
  void AcceptScreen(bool isAccept);
  void PrivacyPolicyFun();
  void TermsOfServiceFun();

  DESCRIBED(PrivacyPolicyController)

 protected:
  void onStart() override;
  void onFrame() override;

 private:
  Sequence askInPlayersLanguage();
};
