#pragma once
// The messages of a channel, for whoever shows them.

#include "engine/core/Disposable.h"
#include "engine/core/Unbuilt.h"

namespace Chat {

constexpr int32_t POST_TYPE_ALLIANCE = 2, POST_TYPE_INVITE = 3;

struct IMMsgItem : Counted {
    std::string SenderUid, Name, Asn, RealUsePureMsg;
    int32_t Vip = 0;
};

class ChatContext : public Counted {
public:
    RefList<IMMsgItem> MsgList() const { return Unbuilt(); }  // the oldest first
    // A line of the game's own. Readers see the text of `dialog` with the parameters.
    void SendSystemMessage(const std::string& msg, const std::string& dialog, int32_t postType,
                           const std::vector<std::string>& params = {}) {
        Unbuilt();
    }
    Disposable RegisterMsgHandler(Callback<> onMessageDataUpdate) { return Unbuilt(), Disposable(); }
};

}  // namespace Chat
