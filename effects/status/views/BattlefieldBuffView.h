#pragma once
// The boosts that come from where and when he plays: a privilege, the weather, the kingdom, its events, totem and king.

#include "ui/bars/UIActionBarBaseView.h"

class SFSObject;

class BattlefieldBuffView : public UIItem {
    enum Section { Christmas, Weather, Kingdom, BattleActivity, Totem, King, SectionCount };

    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    template <class CELL, class DATA>
    void ShowSection(Section section, const std::vector<DATA>& datas);  // in place of what it showed
    void ShowWeather();
    void ShowWorldBuffs();
    void ShowTotem();
    void OnKingdomOfficers(const SFSObject& reply);

    Ref<Node> mSections[SectionCount], mTables[SectionCount];
    Ref<Node> mHint, mEmptyHint;
    Ref<StyledText> mKingdomTitle;
};
