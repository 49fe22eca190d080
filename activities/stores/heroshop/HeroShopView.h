#pragma once
// A card for each hero in the packs. A tap shows the hero's details, and where to get such a hero.

#include "ui/bars/UIActionBarBaseView.h"

namespace HeroShops {

class HeroShopView : public UIActionBarBaseView {
public:
    static void Open();

private:
    void OnCreateProvider() override;
    void OnBind(Binder& node) override;
    void OnInitializeComponent() override;
    void OnCLickedHelpItem() override;

    Ref<TableView> mHeroes;
};

}  // namespace HeroShops
