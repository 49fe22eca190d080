#pragma once
// The materials for raising a hero, among which the player chooses.

#include "heroes/core/HeroCardInfo.h"
#include "ui/core/UIObject.h"

class InputBarWithButton;
class ItemPresenter;

struct HeroPromotionMaterialModel : Counted {
    enum class Style { LevelUp, StarUp, RankUp, Armband, AwakeSkill };

    HeroPromotionMaterialModel(Ref<ItemPresenterInfo> item, Style style, bool enableInputBar, int32_t amount = 0)
        : itemInfo(std::move(item)), style(style), enableInputBar(enableInputBar), selectedAmount(amount) {}

    Ref<ItemPresenterInfo> itemInfo;  // as the player owns it
    Style style;
    bool enableInputBar;         // false: no count bar; a tap chooses one or drops it
    int32_t selectedAmount;      // in the style StarUp the amount needed, which can't be changed
    bool IsExpOverflow = false;  // enough is chosen: this amount can only be lowered

    // How many materials of this worth are needed.
    static int32_t CountFor(int64_t need, double worth);
    int32_t Owned() const { return static_cast<int32_t>(std::min<int64_t>(itemInfo->Count.Value(), INT32_MAX)); }
};
using HeroPromotionMaterials = RefList<HeroPromotionMaterialModel>;

// A row of materials, and under it the count bar of the one that was tapped last. It is bound to a node 208 high. The
// screen limits the amounts: OnChanged may lower them.
class HeroPromotionMaterialsAdapter : public UIItem {
public:
    Callback<Ptr<HeroPromotionMaterialModel>> OnChanged;
    Ref<HeroCardInfo> CurrentHeroInfo;  // at the cap of the star a hero takes no experience

    using UIItem::Show;
    void Show(const HeroPromotionMaterials& materials, const std::string& emptyText = "");
    void Refresh();     // after the screen has set amounts by itself
    void ShowChosen();  // scrolls to the first one, if it isn't in view
    const HeroPromotionMaterials& Materials() const { return mMaterials; }
    HeroPromotionMaterials GetSelectedMaterials() const;
    void CleanSelectedMaterials();

private:
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnTapped(const Ref<HeroPromotionMaterialModel>& material, ItemPresenter& card);
    void Choose(int32_t amount);
    void DropWhatConflicts(const HeroPromotionMaterialModel& chosen);

    HeroPromotionMaterials mMaterials;
    Ref<HeroPromotionMaterialModel> mCurrent;
    Ref<TableView> mMaterialCards;
    Ref<InputBarWithButton> mInputBar;
    Ref<StyledText> mEmptyHint;
};
