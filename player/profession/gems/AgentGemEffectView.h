#pragma once
// What a gem is and does. His own can be replaced in its slot, and merged with others of its kind.

#include "player/profession/gems/AgentGemInfo.h"
#include "ui/alerts/UIAlertBody.h"

class AgentGemPresentCell;
struct Agent_Gem_LinkConfigLine;

class AgentGemEffectView : public UIAlertBody {
public:
    static Ref<AgentGemEffectView> Open(const Ref<AgentGemInfo>& gem);
    static void Open(const Agent_GemConfigLine& config);  // only tells

    void SetChangeGemEnable(bool enable);

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void ShowView(const Ref<AgentGemInfo>& gem);
    void ShowLinkEffects();
    void AddLinkEffects(const Agent_Gem_LinkConfigLine& link);
    void ShowButtons(bool show);
    void OnClickReplace();
    void OnClickUpgrade();

    Ref<AgentGemPresentCell> mCard;
    Ref<StyledText> mLevel, mName, mUpgradeText;
    Ref<Node> mGemEffects, mLinkEffects;
    Ref<StyledButton> mChangeButton, mUpgradeButton;
    Ref<AgentGemInfo> mGem;
};
