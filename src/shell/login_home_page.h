/*
 * Declares a login page whose content is built when the component is created. The per-channel
 * entry points differ in nothing but the channel id they pass to LoginWithChannel, and a login
 * itself runs as a routine on a provider, so it can wait across frames. Page state such as the
 * button list and the login flag is shared by the private helpers.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "persistence/accounts/login_service.h"

// The first screen: one login button per enabled channel, and a status line. It covers the camp, which is
// already built.
class LoginHomePage : public Component {
 public:
  Ref<SceneObject> mainPageRoot;
  bool hideMainPageBeforeLogin = false, hideLoginAfterSuccess = true;
  bool showEditorBypassButton = true;  // shown only in a developer build
  bool loadLocalSaveAfterLogin = true;

  void LoginWithCurrentChannel();
  void LoginWithTapTap() { LoginWithChannel("taptap"); }
  void LoginWithHykb() { LoginWithChannel("hykb"); }
  void LoginWithChannel(const std::string& channelId);
  void LoginWithEditorBypass();
  void RefreshButtonVisibility();

 protected:
  int CreationOrder() const override { return 100; }
  void OnCreate() override { BuildContent(); }
  void OnEnable() override;
  void OnStart() override;

 private:
  void BuildContent();
  void BuildPlatformButtons();
  void ApplyPresentation();
  void SetButtonsInteractable(bool interactable);
  void SetStatus(const std::string& message);
  Routine StartLogin(LoginProviderPtr provider);
  bool IsAvailable(const ILoginProvider& provider);
  void LoadLocalSaveIfNeeded();
  void EnterMainPage();

  // Pairs a button with its channel id, so code that walks the list can tell which channel each
  // button belongs to.
  struct LoginButtonBinding {
    std::string channelId;
    Ref<Button> button;
  };
  std::vector<LoginButtonBinding> platformButtons_;
  Ref<Button> editorStartButton_;
  Ref<Label> status_;
  bool isLoggingIn_ = false;
};

LoginHomePage& BuildLoginPage(SceneObject& root);
