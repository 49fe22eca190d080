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

    void ParseFrom(const SFSObject& data);  // what it lacks stays
    int32_t GetTotalCount(EnumMailChannelID channelId) const;
    int32_t GetUnReadCount(EnumMailChannelID channelId) const;
    void SetTotalCount(EnumMailChannelID channelId, int32_t count);   // below 0 is 0, in both
    void SetUnReadCount(EnumMailChannelID channelId, int32_t count);  // and the sum
    void SetUnReadCountAll();

    static bool IsPayHistoryOn();

private:
    static constexpr size_t Counters = 24;
    std::array<int32_t, Counters> mTotal{}, mUnread{};  // in the order of their keys
};

}  // namespace Mail
