#pragma once
// A research at the player's level, and the list of all. A reply replaces every model: keep ids, and look them up
// again.

#include <unordered_map>

#include "config/general/ResearchTables.h"
#include "net/data/SFSObject.h"

struct ScienceModel : ISFSModel {
    int32_t ItemId = 0;
    int32_t Level = 0, MaxLv = 0;
    int64_t FinishTime = 0;        // world seconds; past while it doesn't run
    bool IsEnding = false;         // its time is over, but the server has yet to tell the new level
    std::string Para1;             // its effects, "50|53"; or what it unlocks: "army", "trap"
    std::string Para2, NextPara2;  // their values, now and at the next level
    std::string DescParam;         // for a {0} in its description; only live servers send it
    Ptr<const ScienceConfigLine> Config;

    // ---- what the next level takes ----
    int32_t TimeResearch = 0;                          // seconds, before effects
    int32_t Points1Research = 0, Points2Research = 0;  // research points, and advanced ones
    std::string ResearchNeed;                          // "resource;amount|..."
    std::string ScienceCondition, BuildCondition;      // ids plus level, "731002;731101"

    void ParseFrom(const SFSObject& data) override;
    std::string GetName() const;
    bool GrantsEffects() const { return Para1 != "army" && Para1 != "trap"; }
};

class ScienceModelCollection {
public:
    const RefList<ScienceModel>& Sciences() const { return mSciences; }
    Ptr<ScienceModel> Find(int32_t id) const;
    void ParseScience(const SFSObject& data);  // changes nothing if there is no "science"

private:
    RefList<ScienceModel> mSciences;
    std::unordered_map<int32_t, ScienceModel*> mById;
};
