#pragma once
// The preferences of the whole client, in the engine's settings under scrambled keys. A change counts at once; callers
// ask for it to be saved with Flush. Each operation has a form whose keys belong to the player's account, and one for
// the game zone.

#include <cstdint>
#include <string>

namespace UserDefaultSecured {

void SetStringForKey(const std::string& key, std::string_view value);
void SetIntForKey(const std::string& key, int32_t value);
void SetBoolForKey(const std::string& key, bool value);
void SetFloatForKey(const std::string& key, float value);
// A blank text that was stored counts as none.
std::string GetStringForKey(const std::string& key, std::string defaultValue = {});
int32_t GetIntForKey(const std::string& key, int32_t defaultValue = 0);
bool GetBoolForKey(const std::string& key, bool defaultValue = false);
float GetFloatForKey(const std::string& key, float defaultValue = 0);
bool HasKey(const std::string& key);

std::string KeyForUserId(const std::string& key);
std::string KeyForZone(const std::string& key);

#define USER_DEFAULT_FORM(Suffix, KeyFor)                                                                           \
    inline void SetStringForKey##Suffix(const std::string& key, std::string_view value) {                           \
        SetStringForKey(KeyFor(key), value);                                                                        \
    }                                                                                                               \
    inline void SetIntForKey##Suffix(const std::string& key, int32_t value) { SetIntForKey(KeyFor(key), value); }   \
    inline void SetBoolForKey##Suffix(const std::string& key, bool value) { SetBoolForKey(KeyFor(key), value); }    \
    inline void SetFloatForKey##Suffix(const std::string& key, float value) { SetFloatForKey(KeyFor(key), value); } \
    inline std::string GetStringForKey##Suffix(const std::string& key, std::string other = {}) {                    \
        return GetStringForKey(KeyFor(key), std::move(other));                                                      \
    }                                                                                                               \
    inline int32_t GetIntForKey##Suffix(const std::string& key, int32_t other = 0) {                                \
        return GetIntForKey(KeyFor(key), other);                                                                    \
    }                                                                                                               \
    inline bool GetBoolForKey##Suffix(const std::string& key, bool other = false) {                                 \
        return GetBoolForKey(KeyFor(key), other);                                                                   \
    }                                                                                                               \
    inline float GetFloatForKey##Suffix(const std::string& key, float other = 0) {                                  \
        return GetFloatForKey(KeyFor(key), other);                                                                  \
    }                                                                                                               \
    inline bool HasKey##Suffix(const std::string& key) { return HasKey(KeyFor(key)); }
USER_DEFAULT_FORM(WithUserId, KeyForUserId)
USER_DEFAULT_FORM(WithZone, KeyForZone)
#undef USER_DEFAULT_FORM

std::string UserGameUid();  // the account's; once known it stays until it is set
void SetUserGameUid(std::string uid);

void Flush();   // saves 10 seconds after the last of a row of calls, and at most a minute after the first
void DoSave();  // now
void DeleteAll();

}  // namespace UserDefaultSecured
