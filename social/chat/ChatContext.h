#pragma once
// The messages of a channel, for whoever shows them.

#include "engine/core/Disposable.h"
#include "engine/core/Unbuilt.h"

namespace Chat {

struct IMMsgItem : Counted {
    std::string SenderUid, Name, Asn, RealUsePureMsg;
    int32_t Vip = 0;
};

class ChatContext : public Counted {
public:
    RefList<IMMsgItem> MsgList() const { return Unbuilt(); }  // the oldest first
    Disposable RegisterMsgHandler(Callback<> onMessageDataUpdate) { return Unbuilt(), Disposable(); }
};

}  // namespace Chat
