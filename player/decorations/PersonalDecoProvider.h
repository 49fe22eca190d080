#pragma once
// How a player's things look: of each category he wears one decoration.

#include <vector>

#include "config/PlayerTables.h"
#include "engine/core/Ref.h"

class SFSObject;

struct PersonalDecoInfo {
    Ptr<const IndividuationConfigLine> Config;
    bool Active = false;
};

class PersonalDecoProvider {
public:
    void ParseInitData(const SFSObject& data);
    // The one that he wears, else the plain one of the category; none when there is neither.
    Ptr<const PersonalDecoInfo> GetDefaultInfo(EnumPersonalCategory category) const;

private:
    std::vector<PersonalDecoInfo> infos;  // in the order of lists
};
