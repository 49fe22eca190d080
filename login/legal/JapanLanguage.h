#pragma once
// Texts that the law demands on the Japanese channels, whatever language the player reads.

namespace JapanLanguage {

// ---- gold: nothing shows japan1 to japan4 and japan43 yet ----
constexpr const char* japan1 = " 金貨残高";  // gold balance
constexpr const char* japan2 = "有償金貨";   // paid gold
constexpr const char* japan3 = "無償金貨";   // free gold
// Paid gold is spent first.
constexpr const char* japan4 = "※金貨の消費順番は有償金貨から消費されていくため、ご注意ください";
// You can't buy this, as you would have more than {0} gold.
constexpr const char* japan41 = "保有できる金貨の上限の{0}を超えてしまうため、購入できません。";
// If you use this (japan43: claim this), you lose all gold beyond {0}. Go on? But nothing asks that: such items are
// refused with this text.
constexpr const char* japan42 =
    "使用すると、保有できる金貨の上限の{0}を超えてしまうため、超過した分の金貨は消滅します。よろしいでしょうか？";
constexpr const char* japan43 =
    "受け取ると、保有できる金貨の上限の{0}を超えてしまうため、超過した分の金貨は消滅します。よろしいでしょうか？";

// ---- legal pages ----
constexpr const char* japan21 = "法律関連";                  // legal matters
constexpr const char* japan11 = "資金決済法に基づく表示";    // notice by the payment services act
constexpr const char* japan12 = "特定商取引法に基づく表示";  // notice by the commercial transactions act

// ---- what is drawn by lot ----
// Heroes and pieces come by chance, heroes as beginners; the odds are rounded.
constexpr const char* japan5 =
    "※ランダムで士官や士官の欠片を入手きます。\n※募集から入手する士官のパラメータは初期状態です。\n"
    "※それぞれの提供割合は、四捨五入して表示しているため、合計値が100%にならない場合があります。";
constexpr const char* japan6 =  // nearly the same again, for recruitment pages that show both
    "※ランダムで士官や士官の欠片を入手きます。\n※募集から入手する士官のパラメータは初期状態です。\n"
    "※それぞれの提供割合には、四捨五入して表示しているため、合計値が100%にならない場合があります。";
constexpr const char* japan51 = "提供割合";                   // odds
constexpr const char* japan52 = "{0}級士官";                  // heroes of a grade
constexpr const char* japan53 = "{0}級士官の欠片";            // their pieces
constexpr const char* japan54 = "{0}級士官の提供割合";        // odds of those heroes
constexpr const char* japan55 = "{0}級士官の欠片の提供割合";  // odds of the pieces

// ---- mails about purchases ----
// For {0} yen he has bought these things, or the card {1}.
constexpr const char* purchase_record_mail_des_JP = "{0}円で以下のアイテムを購入しました。ご愛顧ありがとうございます。";
constexpr const char* purchase_record_mail_des_mcard_JP = "{0}円で{1}を購入しました。ご愛顧ありがとうございます。";

}  // namespace JapanLanguage
