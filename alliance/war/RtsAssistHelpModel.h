#pragma once
// A member asks to borrow heroes for a real-time battle.

#include "app/localization/Lang.h"
#include "net/data/SFSObject.h"

struct RtsAssistHelpModel : ISFSModel {
    std::string Msg, Uid, Name, Pic, Abbr;  // the last two are shown nowhere yet
    int32_t PicVer = 0;

    void ParseFrom(const SFSObject& data) override {
        data.Take("msg", Msg).Take("uid", Uid).Take("name", Name).Take("pic", Pic).Take("abbr", Abbr);
        data.Take("picVer", PicVer);
        if (Msg == "rts_war_game_request_default") Msg = Lang::GetString(Msg);
    }
};
