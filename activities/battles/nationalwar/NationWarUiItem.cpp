/*
 * Fills two rows, his own server and the other, from the battlefield's data, and counts down to
 * the end of the war. It draws once when it is set up and again at each Changed, so it keeps no
 * copy of the numbers. The exit asks first, and then crosses by the same call that the event's
 * page uses to get here.
 */
#include "activities/battles/nationalwar/NationWarUiItem.h"

#include "activities/battles/nationalwar/ActivityNationalWarThrone.h"
#include "activities/battles/nationalwar/NationWarDataProvider.h"
#include "login/session/SessionSystem.h"
#include "player/PlayerSystem.h"
#include "ui/ViewParts.h"

bool NationWarUiItem::VisibleCondition() const { return User().IsNationWar(); }

void NationWarUiItem::OnBind(Binder& node) {
    // The three lists grow together, so one index means the same row in each, 0 for his own and 1
    // for the other.
    for (const char* row : {"Rows/Self", "Rows/Enemy"}) {
        node(Format("{0}/Server", row), mServers.emplace_back());
        node(Format("{0}/OccupiedNum", row), mFlagCounts.emplace_back());
        node(Format("{0}/BuffVal", row), mStrengths.emplace_back());
    }
    node("Rows/Time", mTimeLeft);
    node("Exit", [] {
        UIManager::CreateConfirmAlert(Lang::GetString("crossArena_backToast"),
                                      &NationalWar::ActivityNationalWarThrone::CrossBattlefield);
    });
}

void NationWarUiItem::OnInitializeComponent() {
    mTimeLeft->Write = [](int32_t left) {
        const std::string time = TimeHelper::GetFullTimeStringBySeconds(left);
        return left > 0 ? Lang::GetString(Lang::TimeLeftBefore) + time : time;
    };
    Systems()
        .Player()
        ->NationWarDataProvider.Changed.Subscribe({this, &NationWarUiItem::RefreshRows})
        .AddTo(Disposables());
    // Changed may have fired before this item existed, so the first rows are drawn without waiting
    // for it.
    RefreshRows();
}

void NationWarUiItem::RefreshRows() {
    const NationWarDataProvider& field = Systems().Player()->NationWarDataProvider;
    const auto value = [](const char* key, const std::string& number) {
        return Format("{0}<color=#70ff70>{1}</color>", Lang::GetString(key), number);
    };
    for (size_t i = 0; i < mServers.size(); ++i) {
        const Ptr<NationWarServerModel> server = i < field.ServerModels.size() ? field.ServerModels[i].Raw() : nullptr;
        // The label's parent is the whole row. With one server known, index 1 finds none and its
        // row is hidden instead of showing old numbers.
        mServers[i]->GetNode()->Parent()->SetActive(bool(server));
        if (!server) continue;
        mServers[i]->SetText(Format("S-{0}", server->ServerId));
        mServers[i]->SetColorOverride(NationWarDataProvider::IsSelfServer(server->ServerId)
                                          ? EnumTextStyleColorOverride::Green
                                          : EnumTextStyleColorOverride::Warning);
        mFlagCounts[i]->SetText(value("strongest_country_68", std::to_string(server->OccupiedNum)));  // "Flags: "
        mStrengths[i]->SetText(value("strongest_country_69", Format("{0}%", server->BuffVal)));       // "Strength: +"
    }
    mTimeLeft->Until(field.EndTime);
}
