/*
 * Gives named access to single preferences, kept through UserDefaultSecured. Setters flush at
 * once, so a value doesn't wait for a later save. Some keys are shared by the device, others
 * belong to the current user.
 */
#include "foundation/utils/preferences/PlayerPrefsHelper.h"

#include "engine/text/Format.h"
#include "foundation/utils/preferences/UserDefaultSecured.h"

using namespace UserDefaultSecured;

namespace {

void Store(const char* key, int32_t value) {
    SetIntForKey(key, value);
    Flush();
}
void StoreForUser(const std::string& key, bool value) {
    SetBoolForKeyWithUserId(key, value);
    Flush();
}
// The id is part of the key, so each exchange has its own switch: 5 gives
// "ChristmasPVEExchange_tips_5_".
std::string ExchangeKey(int32_t id) { return Format("ChristmasPVEExchange_tips_{0}_", id); }

}  // namespace

int32_t PlayerPrefsHelper::UnpackBox() { return GetIntForKey("unpack_box"); }
void PlayerPrefsHelper::SetUnpackBox(int32_t value) { Store("unpack_box", value); }
int32_t PlayerPrefsHelper::LeagueRankTomorrow() { return GetIntForKey("league_rank_guide_tomorrow"); }
void PlayerPrefsHelper::SetLeagueRankTomorrow(int32_t worldTime) { Store("league_rank_guide_tomorrow", worldTime); }
bool PlayerPrefsHelper::GetLeagueRankGuide() { return GetBoolForKeyWithUserId("league_rank_guide_"); }
void PlayerPrefsHelper::SetLeagueRankGuide(bool isGuided) { StoreForUser("league_rank_guide_", isGuided); }

// On until it is switched off, so the first change stores false.
bool PlayerPrefsHelper::GetChristmasPveRecharge(int32_t id) { return GetBoolForKeyWithUserId(ExchangeKey(id), true); }

bool PlayerPrefsHelper::ChangeChristmasPveRecharge(int32_t id) {
    StoreForUser(ExchangeKey(id), !GetChristmasPveRecharge(id));
    // Reads the value back, so the caller gets what is now stored.
    return GetChristmasPveRecharge(id);
}
