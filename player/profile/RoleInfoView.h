#pragma once
// A player's page: his card, and below it his power, heroes, battles and bonuses. Other players' pages show only heroes
// and battles.

#include "player/controllers/SearchDataProvider.h"
#include "ui/bars/UIActionBarBaseView.h"

class UIRedPointDigital;

class RoleInfoView : public UIActionBarBaseView {
public:
    void SetData(const std::string& title, const std::string& playerUid);  // without one: himself
    void SetData(const std::string& title, int64_t locationId);  // whose city stands there; nobody calls it yet

private:
    using Heroes = SearchDataProvider::Heroes;

    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnCLickedSettingItem() override;
    void OnResume() override;
    void SetTitle(const std::string& title);
    void OnPlayer(const Ref<PlayerModel>& player, const Heroes& heroes, const Heroes& strongest);
    void UpdateTableView();
    void ShowTalentsButton();
    void AddHeroRows(RowList& rows) const;
    bool IsMyAlliance() const;

    Ref<PlayerModel> mPlayerModel;
    Heroes mHeroes, mStrongestHeroes;
    bool mIsMySelf = false, mIsAtTalents = false;
    Ref<Node> mPlayerPanel, mTalentsButton;
    Ref<UIRedPointDigital> mTalentsDot;
    Ref<TableView> mRows;
};

// Without a title of its own, a player's page is called "Commander".
std::string PlayerPageTitle(const std::string& title);

// A row of up to four heroes' cards.
void ShowHeroCards(UIContainer& view, Ptr<Node> row, SearchDataProvider::Heroes heroes);
