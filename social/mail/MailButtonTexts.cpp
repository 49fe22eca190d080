// What the buttons of mails say.

#include "app/localization/Lang.h"
#include "social/mail/MailTypes.h"

namespace Mail {

namespace {

// Both point to string literals, so nothing has to be freed and copies stay valid.
struct MenuItem {
    const char *title, *icon;
};

// The text names the action; the star of the first two shows the current state.
MenuItem MenuItemOf(EnumMailMenuItemType type) {
    using enum EnumMailMenuItemType;
    // The titles are keys for Lang, not texts; the icons are names that are used as they are. A
    // new type needs a case here, or both methods below return an empty string for it.
    switch (type) {
        case Save: return {"blog_tab_title_Favorite", "mail_btn_not_favorite"};
        case UnSave: return {"163908", "mail_btn_favorite"};  // "Don't keep"
        case Delete: return {"blog_delete_label", "maillist_delete_button"};
        case Translate: return {"105326", "mail_btn_translate"};  // "Translate"
        case Detail: return {"blog_detail_title", "maillist_detail_button"};
        case Share: return {"blog_share_label", "maillist_share_button"};
        case Copy: return {"105050", "maillist_edit_button"};  // "Copy"
        default: return {"", ""};
    }
}

}  // namespace

std::string MailMenuItemTypeDefine::GetMenuItemTitleByType(EnumMailMenuItemType type) {
    // A type without an entry has an empty title. It is returned as an empty string, without
    // asking Lang for an empty key.
    const char* title = MenuItemOf(type).title;
    return *title ? Lang::GetString(title) : "";
}

// Never null: a type without an entry gives an empty string.
std::string MailMenuItemTypeDefine::GetMenuItemIconByType(EnumMailMenuItemType type) { return MenuItemOf(type).icon; }

// Returns the translated text, not its key. Some types share one: the three month cards, and the
// two that say "Go". A type that isn't listed gives an empty string.
std::string MailContentBtnTypeDefine::GetMailContentBtnTitle(EnumMailContentBtnType type) {
    using enum EnumMailContentBtnType;
    switch (type) {
        case Reward: return Lang::GetString("105572");       // "Claim"
        case Donate: return Lang::GetString("115495");       // "Donate"
        case Reply: return Lang::GetString("105506");        // "Reply"
        case RestartGame: return Lang::GetString("105263");  // "Restart"
        case WeekCard: return Lang::GetString("week_card_privilege");
        case MonthCard1:
        case MonthCard2:
        case MonthCard3: return Lang::GetString("month_card_privilege");
        case ActivityView: return Lang::GetString("check_more_text");
        case UpdateGame: return Lang::GetString("102999");  // "Update"
        case ValentineBtn:
        case GoVote: return Lang::GetString("108525");  // "Go"
        default: return "";
    }
}

}  // namespace Mail
