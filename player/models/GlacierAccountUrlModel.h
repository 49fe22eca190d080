#pragma once
// The publisher's own accounts, to which a player may bind his game.

#include <string>

#include "engine/core/Ref.h"

class ItemPresenterInfo;
class SFSObject;

struct GlacierAccountUrlModel {
    bool Switch = false;
    std::string HostUrl;
    bool IsLogouting = false;            // the account is being deleted
    RefList<ItemPresenterInfo> Rewards;  // for binding it

    void ParseFrom(const SFSObject& data);
    void HandleBindData() const;  // the settings offer it, or don't
};
