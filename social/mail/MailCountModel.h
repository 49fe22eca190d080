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

    static bool IsPayHistoryOn();

private:
    static constexpr size_t Counters = 24;
    std::array<int32_t, Counters> mTotal{}, mUnread{};  // in the order of their keys
};

}  // namespace Mail
