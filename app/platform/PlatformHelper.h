#pragma once
// Facts and services of the phone that the engine doesn't provide. Values that can't change are read only once.

#include <cstdint>
#include <string>

namespace PlatformHelper {

int32_t GetSDKVersion();
std::string GetSimpleOSVersion();
std::string GetLanguage();  // "en_US", "zh-Hant"
std::string GetCountry();
std::string GetPublishChannel();
bool IsSupportGameServices();

std::string GetOpenUid();                  // the device, as the game's servers know it
void SaveTestUid(const std::string& uid);  // what GetOpenUid answers from now on; empty: the phone's own again
std::string GetDeviceToken();              // of the Chinese channels' push service

std::string GetNetWorkName();  // "wifi", or the carrier's network
bool IsNetworkAvailable();
std::string GetMemoryInfo();
int64_t GetFreeDiskSpaceMb();
int32_t GetFreeMemoryKb();
float GetBatteryLevelRatio();
bool IsBatteryCharging();
bool IsTablet();
bool IsInitSucessIAP();

void OpenAppInMarket(const std::string& url);
void DownLoadFromMarket();
void OpenURL(const std::string& url);
void OpenPlayerCommunity(const std::string& gameId);

// Preferences that a much older client left on the device.
std::string GetStringForKeyFromOldClient(const std::string& key);
int32_t GetIntForKeyFromOldClient(const std::string& key);
bool GetBoolForKeyFromOldClient(const std::string& key);
bool HasPreferenceKeyOldClient(const std::string& key);

void Quit();  // after what the player changed was saved

}  // namespace PlatformHelper
