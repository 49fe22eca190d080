#pragma once
// Sends a player a letter with a present: "mail.gift.send".

#include "engine/core/Callback.h"
#include "engine/core/Unbuilt.h"
#include "net/SFSObject.h"

struct MailGiftSendCommand {
    static void Send(const std::string& name, const std::string& contents, int32_t consumedItem, int32_t giftItem,
                     int32_t giftCount, Callback<SFSObject> onResponse) {
        Unbuilt();
    }
};
