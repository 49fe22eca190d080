/*
 * Stores preferences in the engine's settings under scrambled keys. Texts are scrambled as well,
 * while numbers are stored as they are. Flush gathers a row of calls into one delayed save, and
 * its timer shares the state slot with the account's uid, from which keys for one account are
 * built.
 */
#include "foundation/utils/preferences/UserDefaultSecured.h"

#include <algorithm>

#include "engine/core/Slot.h"
#include "engine/data/Settings.h"
#include "engine/time/Clock.h"
#include "engine/time/Timer.h"
#include "foundation/utils/EncryptUtils.h"
#include "foundation/utils/preferences/AccountFile.h"

namespace {

constexpr double saveDelay = 10, longestDelay = 60;

struct State {
    Disposable pendingSave;
    double firstFlush = 0;  // the earliest that the pending save covers
    std::string gameUid;
};
Slot<State> state;

// Must give the same result for the same text each time, as every lookup scrambles its key anew.
std::string Scramble(std::string_view text) { return EncryptUtils::EncodeStr(text, EncryptUtils::ENCRYPT_KEY()); }

}  // namespace

void UserDefaultSecured::SetStringForKey(const std::string& key, std::string_view value) {
    Settings::SetText(Scramble(key), Scramble(value));
}
void UserDefaultSecured::SetIntForKey(const std::string& key, int32_t value) { Settings::SetInt(Scramble(key), value); }
// Stored as the integer 0 or 1; GetBoolForKey takes any other number for true too.
void UserDefaultSecured::SetBoolForKey(const std::string& key, bool value) { SetIntForKey(key, value); }
void UserDefaultSecured::SetFloatForKey(const std::string& key, float value) {
    Settings::SetFloat(Scramble(key), value);
}

std::string UserDefaultSecured::GetStringForKey(const std::string& key, std::string defaultValue) {
    const std::string stored = Settings::GetText(Scramble(key));
    if (stored.empty()) return defaultValue;
    try {
        return EncryptUtils::DecodeStr(stored, EncryptUtils::ENCRYPT_KEY());
    } catch (const std::invalid_argument&) {  // not written by this store
        return defaultValue;
    }
}
int32_t UserDefaultSecured::GetIntForKey(const std::string& key, int32_t defaultValue) {
    return Settings::GetInt(Scramble(key), defaultValue);
}
bool UserDefaultSecured::GetBoolForKey(const std::string& key, bool defaultValue) {
    return GetIntForKey(key, defaultValue) != 0;
}
float UserDefaultSecured::GetFloatForKey(const std::string& key, float defaultValue) {
    return Settings::GetFloat(Scramble(key), defaultValue);
}
bool UserDefaultSecured::HasKey(const std::string& key) { return Settings::Has(Scramble(key)); }

std::string UserDefaultSecured::KeyForUserId(const std::string& key) { return key + UserGameUid(); }
std::string UserDefaultSecured::KeyForZone(const std::string& key) {
    return key + AccountFile::StoredText("account_zone");
}

std::string UserDefaultSecured::UserGameUid() {
    // An empty uid isn't kept as known, so the file is asked again on each call until it has one.
    if (state->gameUid.empty()) state->gameUid = AccountFile::StoredText("game_uid");
    return state->gameUid;
}
void UserDefaultSecured::SetUserGameUid(std::string uid) { state->gameUid = std::move(uid); }

void UserDefaultSecured::Flush() {
    // No save is waiting, so this call begins a new row and the minute counts from here.
    if (state->pendingSave.IsDisposed()) state->firstFlush = Clock::GameTime();
    const double left = state->firstFlush + longestDelay - Clock::GameTime();
    // With the first call at second 0, a call at 30 has 30 seconds left and waits the usual 10,
    // but one at 55 waits only 5. The lower bound keeps a late call from asking for a negative
    // delay.
    state->pendingSave = Timer::After(std::clamp(left, 0.0, saveDelay), [] {
        DoSave();
        // Marks the row as over, so that the next Flush takes a new first time.
        state->pendingSave.Dispose();
    });
}

void UserDefaultSecured::DoSave() { Settings::Save(); }
void UserDefaultSecured::DeleteAll() { Settings::DeleteAll(); }
