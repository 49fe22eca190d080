#pragma once
// Another player, as told by the lists of friends, masters and apprentices.

#include <algorithm>

#include "engine/text/Format.h"
#include "net/data/SFSObject.h"

struct SocialPlayerModel : ISFSModel {
    void ParseFrom(const SFSObject& data) override {  // resets what isn't told
        data.Read("uid", Uid).Read("picVer", PicVer).Read("name", Name).Read("abbr", AllianceAbbr);
        data.Read("icon", AllianceIcon).Read("is_o", IsOnline).Read("l_t", LastOnlineTime).Read("p", Power);
    }
    virtual std::string GetDisplayName() const = 0;  // with the alliance
    virtual std::string PlaceText() const = 0;       // the kingdom, or the level of the city

    std::string Uid, Name, AllianceAbbr, AllianceIcon;
    int32_t PicVer = 0;
    bool IsOnline = false;
    int32_t LastOnlineTime = 0;  // world seconds
    int64_t Power = 0;
};

template <class PLAYER>
auto FindPlayer(const RefList<PLAYER>& players, const std::string& uid) {
    return std::find_if(players.begin(), players.end(), [&](const auto& player) { return player->Uid == uid; });
}

// Fills the places of a text, six at most. Those for which the server has sent nothing stay empty.
inline std::string FormatTexts(const std::string& text, std::vector<std::string> params) {
    params.resize(6);
    return Format(text, params[0], params[1], params[2], params[3], params[4], params[5]);
}
