#pragma once
// What a hero's talent is and does.

#include "ui/alerts/UIAlertBody.h"

class HeroSkill;
class UIHotImage;
struct Hero_TalentConfigLine;

// The hero's talent; hidden when the hero has none.
class HeroTalentPanel : public UIItem {
public:
    void ShowTalent(const HeroSkill& skills, std::string_view Hero_TalentConfigLine::* icon, bool isLocked);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mTalentIcon;
    Ref<Node> mTalentLock;
    Ref<StyledText> mName, mDescription;
};

// The talent in an alert. For a hero without a specialisation it tells what that is.
class HeroTalentSkillInfoAlert : public UIAlertBody {
public:
    static void Open(HeroSkill& skills);

private:
    void OnBind(Binder& node) override;

    Ref<UIHotImage> mSkillIcon;
    Ref<StyledText> mTitle, mDescription;
};
