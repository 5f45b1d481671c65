#pragma once
#include <string>

#include "engine/data/definitions.h"

// The main menu's announcement. Its button copies the chat group number, or only closes without one.
class AnnouncementSO : public Definition {
 public:
  std::string title = "公告", message = "这里显示公告内容。", groupNumber, copyButtonText = "复制群号";
  FIELDS(title, message, groupNumber, copyButtonText)
};

void ShowAnnouncement();
