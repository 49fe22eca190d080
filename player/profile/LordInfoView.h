#pragma once
// The lord's page in its two newer forms. Players see RoleInfoView instead: only tests open the first, and nothing sets
// TowerDefence_UseNewPlayerInfoPanel, which would bring the second.

#include "player/controllers/SearchDataProvider.h"
#include "ui/bars/UIActionBarBaseView.h"

class LordFigure;
class UIRedPointDigital;

// His own: card, planes and strongest heroes.
class LordInfoView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnResume() override;
    void OnCLickedSettingItem() override;
    void UpdateRedPoint();

    Ref<Node> mContent;
    Ref<UIRedPointDigital> mRedDot;
};

// Anybody's: figure, small card and buttons.
class LordInfoView_V2 : public UIActionBarBaseView {
public:
    void SetData(const std::string& title, const std::string& playerUid);  // without one: himself
    void SetData(const std::string& title, int64_t locationId);

private:
    using Heroes = SearchDataProvider::Heroes;

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void SetTitle(const std::string& title);
    void ShowPlayer(const Ref<PlayerModel>& player, const Heroes& guards = {}, const Heroes& strongest = {});
    void RefreshView();

    Ref<PlayerModel> mPlayerModel;
    Ref<LordFigure> mFigure;
    Ref<Node> mPlayerPanel, mButtons;
};
