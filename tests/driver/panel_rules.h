#pragma once
#include <string>
#include <string_view>
#include <vector>

// Which panels may be open in which mode, and together with which others. The table is in panel_rules.cpp.
namespace PanelRules {

std::vector<std::string> AllPanels();  // class names
// Class names of the open panels, without those that are sliding out.
std::vector<std::string> OpenPanels();
// Also true while it slides out.
bool IsOpen(std::string_view className);

// Empty, or the first rule that the scene breaks. Must hold after every frame.
std::string Check();

}  // namespace PanelRules
