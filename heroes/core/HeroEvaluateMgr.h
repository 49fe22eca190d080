#pragma once
// What players think of heroes.

#include "app/KelBaseSystem.h"
#include "net/data/SFSObject.h"

class Command;
class HeroSystem;

struct HeroEvaluateModel {
    static constexpr int32_t MinCommentSize = 10;

    std::string SpecId;
    int32_t MaxCommentSize = 0;
    bool ShowEvaluate = false;      // he may still rate the hero
    bool HasRecommandData = false;  // players have rated the hero: the next three say how
    float RecommandRate = 0;        // percent
    int32_t EvaluateState = 0;      // the verdict: 1 recommended, 2 outstanding, else ordinary
    int32_t TotalVoteCount = 0;
    std::vector<std::string> Comments;

    void ParseFrom(const SFSObject& data) {
        if (!data) return;
        data.Read("w_m", MaxCommentSize);
        ShowEvaluate = data.ContainsKey("s") && data.EnsureGetInt("s") == 0;
        HasRecommandData = data.ContainsKey("e_i");
        if (const SFSObject results = data.GetSFSObject("e_i")) {
            RecommandRate = static_cast<float>(results.EnsureGetInt("p")) / 100;
            results.Read("d", EvaluateState).Read("a", TotalVoteCount);
        }
        for (std::string& comment : data.EnsureGetUtfStringArray("ms")) Comments.push_back(std::move(comment));
    }
};

class HeroEvaluateMgr : public KelSystemController<HeroSystem> {
public:
    using KelSystemController::KelSystemController;

    bool EvaluateSwitch = false;

    // Each reply opens the form while he may still vote, and else the results.
    void OpenEvaluate(const std::string& specId, bool isDirectShowResult);
    void EvaluateHero(const std::string& specId, bool recommand, const std::string& comment, Callback<> onTaken);

private:
    void SendAbout(const std::string& specId, Command& command);
};
