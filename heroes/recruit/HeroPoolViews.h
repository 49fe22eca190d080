#pragma once
// Lists of what can be drawn, and the grid of small cards that the pickers of heroes have, too.

#include "heroes/core/HeroCardInfo.h"
#include "ui/bars/UIActionBarBaseView.h"

class HeroActivityObj;
class ItemPresenter;

// Heroes, five in a row. Bind it over a node; its owner keeps the selection.
class HeroSmallCardListView : public UIItem {
public:
    Callback<HeroCardInfo&> OnCardClicked;
    Function<bool, HeroCardInfo&> IsSelected;
    void ShowList(const HeroCards& heroes);

private:
    void OnBind(Binder& node) override;
    void ShowCard(ItemPresenter& card, const Ref<HeroCardInfo>& hero);

    Ref<TableView> mHeroRows;
};

class HeroPoolView : public UIActionBarBaseView {
public:
    enum class EnumHeroPoolViewType { None, HeroReplace, HeroUpgradeQuality };  // only that of the exchange has a help

    static void Open(EnumHeroPoolViewType viewType, const std::string& title, const HeroCards& cards,
                     const std::string& faq = "");
    void OnCLickedHelpItem() override;

private:
    void OnBind(Binder& node) override { node("mLayerHeroList", mHeroes); }

    Ref<HeroSmallCardListView> mHeroes;
    std::string mFaq;
};

// The heroes and pieces of a pool, and its rules.
class HeroLotteryPoolView : public UIActionBarBaseView {
public:
    static void Open(const Ref<HeroActivityObj>& page);
    void OnCLickedHelpItem() override;

    static std::string GetLotteryRule(const HeroActivityObj& page);
    // Its odds, as Japanese law has them stated. Shown nowhere yet.
    static std::string GenerateLotteryRule(const HeroActivityObj& page);

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;

    Ref<HeroActivityObj> mPage;
    Ref<TableView> mPool;
};
