#pragma once
// "Allied Heroes" and "Anniversary Recruiting": a poster for heroes who can only be recruited now, with a button that
// leads there. The anniversary's pool of heroes takes its name, picture and rules from here.

#include "activities/framework/GameActivity.h"

namespace LinkRecruit {

class ActivityLinkRecruitActivity : public GameActivity<SkinActivityInfoV2> {
public:
    using GameActivity::GameActivity;

    bool IsForAllies() const;  // else it is the anniversary's
    std::string GetTipStr() override;
    Ref<UIItem> ShowInActivityFrame(UIContainer& container, Ptr<Node> parent) override;
    EnumPageAtEnd PageAtEnd() const override { return EnumPageAtEnd::ClosesAll; }
    void OnAllSystemInitEnd() override;

private:
    bool HasChineseTexts() const;  // the anniversary's Chinese texts, used if no festival has its own
};

}  // namespace LinkRecruit
