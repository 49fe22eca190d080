#pragma once
// How many mails of each channel the server has, and how many of them are unread.

#include <array>

#include "engine/reactive/ReactiveProperty.h"
#include "net/data/SFSObject.h"
#include "social/mail/MailTypes.h"

namespace Mail {

class MailCountModel {
public:
    ReactiveProperty<int32_t> UnReadCountAll;  // what the badges show

    void ParseFrom(const SFSObject& data);  // missing keys change nothing
    int32_t GetTotalCount(EnumMailChannelID channelId) const;
    int32_t GetUnReadCount(EnumMailChannelID channelId) const;
    void SetTotalCount(EnumMailChannelID channelId, int32_t count);   // negative counts become 0, in both functions
    void SetUnReadCount(EnumMailChannelID channelId, int32_t count);  // also updates UnReadCountAll
    void SetUnReadCountAll();

    // ---- of no channel: those of the air ship, the bosses' rewards, the kept mails, and all ----
    int32_t AirShipT() const { return mTotal[Counters - 4]; }
    int32_t AirShipR() const { return mUnread[Counters - 4]; }
    int32_t BoosRewardT() const { return mTotal[Counters - 3]; }
    int32_t BoosRewardR() const { return mUnread[Counters - 3]; }
    int32_t SaveT() const { return mTotal[Counters - 2]; }
    int32_t SaveR() const { return mUnread[Counters - 2]; }
    int32_t Total() const { return mTotal[Counters - 1]; }
    int32_t UpR() const { return mUnread[Counters - 1]; }

    static bool IsPayHistoryOn();

private:
    static constexpr size_t Counters = 24;
    std::array<int32_t, Counters> mTotal{}, mUnread{};  // in the order of their keys
};

}  // namespace Mail
