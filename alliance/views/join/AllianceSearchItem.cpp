/*
 * Fills one row of an alliance list and opens the alliance's details when the row is clicked.
 * Binding copies the alliance's values into the labels once, while the mark for a pending
 * application follows the manager's event. Both the click and the mark read mAlliance at the
 * moment they run.
 */
#include "alliance/views/join/AllianceSearchItem.h"

#include "alliance/views/AllianceViewParts.h"
#include "ui/richtext/AsTyped.h"

void AllianceSearchItem::Binding(const Ref<AllianceModel>& alliance) {
    mAlliance = alliance;
    Alliances::ShowIcon(mFlag, alliance->GetAllianceIcon());
    mName->SetText(AsTyped(alliance->GetFormatedName()));
    mLeader->SetText(Lang::GetString(Lang::Leader, AsTyped(alliance->LearderName)));
    mMembers->SetText(Alliances::MemberCount(*alliance));
    mPower->SetText(NumberText(alliance->Fightpower, "###,###"));
    mLevel->SetText(Lang::GetString("present_level", alliance->Presentlevel));
    mLanguage->SetText(Alliances::LanguageName(*alliance));
    mLively->SetActive(Alliances::IsLively(*alliance));
    auto showApplied = [this] {
        mAppliedMark->SetActive(Alliances::System().AllianceMgr.IsAllianceAppliedIn2Days(mAlliance->UId));
    };
    // An application can be sent or dropped while the row is visible, so the mark is updated by
    // this event and not just by Binding.
    Alliances::System().AllianceMgr.AppliedAllianceChanged.Subscribe({this, showApplied}).AddTo(WhileBound());
}

void AllianceSearchItem::OnBind(Binder& node) {
    // The handler reads mAlliance at the click instead of capturing an alliance, so it opens the
    // one that Binding set last.
    node("", [this] { Alliances::System().ShowAllianceDetailsView(mAlliance); });
    node("IconSpr", mFlag)("LivenessNode", mLively, &Alliances::ExplainLively);
    node("Texts/Top/NameLabel", mName)("Texts/Top/AppLabel", mAppliedMark);
    node("Texts/Middle/LeaderLabel", mLeader)("Texts/Middle/LanguageLabel", mLanguage);
    node("Texts/Bottom/MemberLabel", mMembers)("Texts/Bottom/PowerLabel", mPower)("Texts/Bottom/LevelLabel", mLevel);
}
