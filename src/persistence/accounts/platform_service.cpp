/*
 * Maps channel ids to login providers through one table and keeps the channel in use in a
 * file-level optional. Lookups normalize the id first, so an alias or capital letters find the
 * same entry. Current fills the optional on first use from the enabled channel; SetCurrent
 * replaces it and Reset empties it, after which the next read builds a new provider. The local
 * providers at the end answer with tasks that are already finished.
 */
#include "persistence/accounts/platform_service.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/log.h"
#include "engine/core/text.h"
#include "persistence/accounts/hykb_login_provider.h"
#include "persistence/accounts/taptap_login_provider.h"

namespace {

struct Channel {
  const char *id, *displayName;
  LoginProviderPtr (*create)();
};
template <class Provider>
LoginProviderPtr Create() {
  return std::make_shared<Provider>();
}
// An id here must be in normalized form, in lower case and without the "channel_" alias, because
// FindChannel compares it with a normalized id.
constexpr Channel Channels[] = {{"taptap", "TapTap", Create<TapTapLoginProvider>},
                                {"hykb", "好游快爆", Create<HykbLoginProvider>},
                                {"editor", "Editor", Create<EditorBypassLoginProvider>},
                                {"offline", "Offline", Create<OfflineLoginProvider>}};

const Channel* FindChannel(std::string_view channelId) {
  const std::string id = PlatformServiceFactory::NormalizeChannelId(channelId);
  const auto found = std::ranges::find_if(Channels, [&](const Channel& channel) { return id == channel.id; });
  return found == std::end(Channels) ? nullptr : found;
}

// The reference that Current returns points into this optional, so it must not be kept across
// Reset.
std::optional<BasicPlatformService> current;

}  // namespace

const BasicPlatformService& PlatformService::Current() {
  if (!current) current = PlatformServiceFactory::CreateCurrent();
  return *current;
}
void PlatformService::SetCurrent(BasicPlatformService service) { current = std::move(service); }
void PlatformService::Reset() { current.reset(); }

const char* PlatformServiceFactory::GetEnabledChannelId() { return "taptap"; }
bool PlatformServiceFactory::IsChannelEnabled(std::string_view channelId) {
  return NormalizeChannelId(channelId) == GetEnabledChannelId();
}

std::string PlatformServiceFactory::NormalizeChannelId(std::string_view channelId) {
  std::string id = Trim(channelId);
  // Lowers ASCII letters only, so the bytes of multi-byte characters stay intact. "CHANNEL_HYKB"
  // becomes "channel_hykb" here and "hykb" below.
  for (char& letter : id)
    if (letter >= 'A' && letter <= 'Z') letter = char(letter - 'A' + 'a');
  if (id == "channel_taptap") return "taptap";
  if (id == "channel_hykb") return "hykb";
  return id;
}

std::string PlatformServiceFactory::GetChannelDisplayName(std::string_view channelId) {
  if (IsBlank(channelId)) return "Unknown";
  const Channel* channel = FindChannel(channelId);
  // An unknown id is shown as it was passed, neither trimmed nor lowered.
  return channel ? channel->displayName : std::string(channelId);
}

LoginProviderPtr PlatformServiceFactory::CreateLoginProvider(std::string_view channelId) {
  const Channel* channel = FindChannel(channelId);
  if (!channel) throw std::invalid_argument("Unknown login channel: " + std::string(channelId));
  return channel->create();
}

BasicPlatformService PlatformServiceFactory::CreateCurrent() {
  const char* channel = GetEnabledChannelId();
  return {channel, GetChannelDisplayName(channel), CreateLoginProvider(channel)};
}

bool EditorBypassLoginProvider::IsAvailable() const { return App::DeveloperBuild(); }
Task<LoginResult> EditorBypassLoginProvider::LoginAsync() {
  Log::Info("EditorBypassLoginProvider", "A fixed local user plays; no platform was asked.");
  return Task<LoginResult>::Finished(LoginResult::Success("", "", "editor", "Editor"));
}
Task<LoginResult> OfflineLoginProvider::LoginAsync() {
  return Task<LoginResult>::Finished(LoginResult::Success("", "", "offline", "Offline"));
}
