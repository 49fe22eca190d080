#pragma once
// How a player's things look: of each category he wears one decoration.

#include <vector>

#include "config/PlayerTables.h"
#include "engine/core/Ref.h"
#include "engine/core/Unbuilt.h"

class SFSObject;

struct PersonalDecoInfo {
    Ptr<const IndividuationConfigLine> Config;
    bool Active = false;
    bool Have = false;  // he owns it
    int64_t DueTimeSeconds = 0;
    bool IsForever() const;
};

class PersonalDecoProvider {
public:
    void ParseInitData(const SFSObject& data);
    void ParseInitFestival(const SFSObject& schedule) { Unbuilt(); }
    void AddPushCommandHandler() { Unbuilt(); }
    // The one that he wears, else the plain one of the category; none when there is neither.
    Ptr<const PersonalDecoInfo> GetDefaultInfo(EnumPersonalCategory category) const;
    std::vector<Ptr<const PersonalDecoInfo>> GetPersonalDecoList(EnumPersonalCategory category, bool onlyUsable) const;
    int32_t GetSkinCount(bool includeDefault) const;  // skins of the city that he owns for good

private:
    std::vector<PersonalDecoInfo> infos;  // in the order of lists
};
