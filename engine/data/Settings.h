#pragma once
// Settings that the device keeps between runs: texts, integers and numbers by key. A change applies at once. It is
// written to the disk by the next Save, when the device pauses the program, and at the program's end.

#include <cstdint>
#include <string>
#include <string_view>

namespace Settings {

// A missing key, or a value of another type, gives the fallback.
std::string GetText(std::string_view key, std::string otherwise = {});
int32_t GetInt(std::string_view key, int32_t otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
bool Has(std::string_view key);
bool IsEmpty();

void SetText(const std::string& key, std::string value);
void SetInt(const std::string& key, int32_t value);
void SetFloat(const std::string& key, float value);
void Remove(std::string_view key);
void DeleteAll();

void Save();

}  // namespace Settings
