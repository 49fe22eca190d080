// The throne's tab of buffs: a page with the kingdom's, and one with decrees, which the king's score pays for.

#include "app/specs/GameHelpSpec.h"
#include "city/items/usetool/UseToolViews.h"
#include "effects/status/views/ThroneResInfoCell.h"
#include "login/session/SessionSystem.h"
#include "ui/ViewParts.h"
#include "ui/alerts/ToastOf.h"
#include "worldmap/kingdom/throne/ThroneTabs.h"

namespace {

// One list serves both pages. The flag splits the config's rows by IsDecreeBuff, so each row
// appears on exactly one of them.
class BigThroneBuffList : public BigThroneTab {
public:
    explicit BigThroneBuffList(bool showsDecrees) : mShowsDecrees(showsDecrees) {}

    void Fill() override {
        RefList<KingBuffModel> buffs;
        for (const Kingdom_Thron_BuffConfigLine& row : Kingdom_Thron_BuffConfig::DataList())
            if (KingBuffModel::IsDecreeBuff(row.Id) == mShowsDecrees)
                buffs.push_back(Kingdom::TheKingdom().BuffOf(row));
        // The granted buffs are read once for each Fill, and the lambda keeps its own copy for the
        // binding of the rows.
        const auto bind = [granted = Kingdom::TheKingdom().Granted](
                              ThroneResInfoCell& row, const Ref<KingBuffModel>& buff) { row.SetData(buff, granted); };
        ShowRows<ThroneResInfoCell>(mBuffs, buffs, bind);
    }

protected:
    void OnBind(Binder& node) override { node("TableView", mBuffs); }

private:
    const bool mShowsDecrees;
    Ref<TableView> mBuffs;
};

// MakeTab is given a type and no arguments, so each page needs a class whose default constructor
// fixes the flag.
class BigThroneBuffView : public BigThroneBuffList {
public:
    BigThroneBuffView() : BigThroneBuffList(/*showsDecrees=*/false) {}
};

class BigThroneOfficeBuffView : public BigThroneBuffList {
public:
    BigThroneOfficeBuffView() : BigThroneBuffList(/*showsDecrees=*/true) {}

private:
    void OnBind(Binder& node) override {
        // The base binds the table that Fill writes to. Without this call the page would have no
        // list.
        BigThroneBuffList::OnBind(node);
        node("Up/lblKingScore", mKingScoreText);
        node("Up/ScoreInfo", [] { GameHelpSpec::ShowHelpTips(Lang::GetString("throneopt_buff_score_desc")); });
        node("Up/BtnDonate", &BigThroneOfficeBuffView::OnClickDonate);
    }

    void OnInitializeComponent() override {
        // The score is shown with its digits in groups, such as 1,234,567. The subscription
        // follows changes while the page lives, so a donation needs no refresh of its own here.
        const auto show = [this](int64_t score) { mKingScoreText->SetText(Format("{0:N0}", score)); };
        Kingdom::TheKingdom().KingScore.Subscribe({this, show}).AddTo(Disposables());
    }

    void OnClickDonate() {
        // Donating works only while the player is on his own server. Elsewhere he gets the toast
        // and no view opens.
        if (!User().IsInSelfServer()) return ToastOf("w10036");  // "This can be used only in..."
        UIManager::CreateActionBarView<UseToolKingScoreView>();
    }

    Ref<StyledText> mKingScoreText;
};

}  // namespace

// The tab gets pairs of a title and a function that makes the page, not finished pages.
Ref<BigThroneTab> Kingdom::BuffAndOfficeBuffTab() {
    return Make<PagedTab>("throneopt_tab_buffs", &MakeTab<BigThroneBuffView>, "throneopt_tab_decrees",
                          &MakeTab<BigThroneOfficeBuffView>);
}
