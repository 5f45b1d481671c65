#pragma once
#include <string>

#include "kit/kit.h"

// The controls of the developer panels.
namespace DebugWidgets {

inline constexpr float ControlHeight = 88, RowPitch = 94;

Button& AddButton(SceneObject& parent, std::string name, const kit::Place& place, std::string text);
InputField& AddInput(SceneObject& parent, std::string name, const kit::Place& place, std::string placeholder);
Dropdown& AddDropdown(SceneObject& parent, std::string name, const kit::Place& place);
// The background and, in the top 100 units, a title, a line of warning and a close button.
void AddFrame(SceneObject& parent, std::string title, std::string warning, std::function<void()> closed);

// A scrolling text, for logs and reports.
class Output : public Component {
 public:
  // With a `textWidth` the text is that wide and scrolls sideways too.
  static Output& Add(SceneObject& parent, std::string name, const kit::Place& place, float textWidth = 0);

  // Scrolls to the top. Tabs separate the columns of a table.
  void SetText(const std::string& text);

 private:
  Ref<ScrollView> view_;
  Ref<Label> label_;
  float textWidth_ = 0;
};

}  // namespace DebugWidgets
