#pragma once
#include <string>
#include <vector>

#include "engine/ui/widgets.h"
#include "persistence/accounts/login_service.h"

// The first screen: one button for each platform that this build offers, and a line that says how it goes.
// Behind it the base is ready.
class LoginHomePage : public Component {
 public:
  void LoginWithChannel(const std::string& channelId);
  void LoginWithEditorBypass();

 protected:
  int CreationOrder() const override { return 100; }
  void OnCreate() override { BuildContent(); }
  void OnEnable() override;

 private:
  void BuildContent();
  Button& AddLoginButton(std::string name, const RectTransform::Options& place, const std::string& text,
                         std::function<void()> login);
  void SetButtonsInteractable(bool interactable);
  void SetStatus(const std::string& message);
  Routine Login(LoginProviderPtr provider);
  bool IsAvailable(const ILoginProvider& provider);
  void LoadLocalSave();
  void EnterMainPage();

  std::vector<Ref<Button>> buttons_;
  Ref<Label> status_;
  bool isLoggingIn_ = false;
};

void BuildLoginPage(SceneObject& root);
