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

    void ChangeTotalCount(EnumMailChannelID channelId, int32_t by) {
        SetTotalCount(channelId, GetTotalCount(channelId) + by);
    }
    void ChangeUnReadCount(EnumMailChannelID channelId, int32_t by) {
        SetUnReadCount(channelId, GetUnReadCount(channelId) + by);
    }

    // ---- total (T) and unread (R) counts that belong to no channel. Nobody calls these yet ----
    int32_t AirShipT() const { return mTotal[AirShip]; }
    int32_t AirShipR() const { return mUnread[AirShip]; }
    int32_t BoosRewardT() const { return mTotal[BossRewards]; }
    int32_t BoosRewardR() const { return mUnread[BossRewards]; }
    int32_t SaveT() const { return mTotal[KeptMails]; }
    int32_t SaveR() const { return mUnread[KeptMails]; }
    int32_t Total() const { return mTotal[AllMails]; }
    int32_t UpR() const { return mUnread[AllMails]; }

    static bool IsPayHistoryOn();

private:
    // The counters are those of MailCountModel.cpp, in their order: these come after the channels'.
    enum : size_t { AirShip = 20, BossRewards, KeptMails, AllMails, CounterCount };
    std::array<int32_t, CounterCount> mTotal{}, mUnread{};
};

}  // namespace Mail
