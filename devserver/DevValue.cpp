/*
 * Holds a tree of wire values, cheap to copy and changed in place. It is built from SFS data or
 * C++ values, edited by key or position, and turned back by ToObject and Store, which call one
 * another down the tree. Objects and lists keep their items in a Content that copies share until
 * one of them writes through Unshared. Once HandOut has marked a Content, because a caller got a
 * reference into it, copying the value clones it. ChangesSince records how an object differs from
 * an earlier state and Apply replays that; comparing objects rests on ChangesSince.
 */
#include "devserver/DevValue.h"

#include <algorithm>
#include <charconv>
#include <utility>

#include "engine/text/Format.h"
#include "engine/text/Parse.h"

namespace {

constexpr const char* noSuchThing = "server_no_such_thing";
constexpr char removedMark = '-';  // before a key, among changes: it was removed. The value is an empty list

// Of an object's content: visit(key, value).
void ForEachMember(auto& content, const auto& visit) {
    // Keys and items run in step: the key at a position names the item at the same position. The
    // visitor must not add a member to this same content, as that could move the keys under the
    // loop.
    auto item = content.items.begin();
    for (const std::string& key : content.keys) {
        visit(key, *item);
        ++item;
    }
}

struct IntoList {
    SFSArray& array;
    void operator()(const auto& value) const { array.Add(value); }
};

}  // namespace

// A handed-out content is cloned, because a write through the caller's reference would otherwise
// show in the copy as well. The clone starts unmarked, and its items are copied by this same
// constructor, so deeper contents follow their own marks.
DevValue::DevValue(const DevValue& other)
    : mType(other.mType),
      mInteger(other.mInteger),
      mNumber(other.mNumber),
      mText(other.mText),
      mContent(other.mContent && other.mContent->isHandedOut ? std::make_shared<Content>(*other.mContent)
                                                             : other.mContent) {}
DevValue::DevValue(DevValue&&) noexcept = default;
DevValue::~DevValue() = default;

// The parameter is a value of its own, so the source may lie inside this one. The old content is
// swapped into it and released after the new one is in place.
DevValue& DevValue::operator=(DevValue other) noexcept {
    mType = other.mType;
    mInteger = other.mInteger;
    mNumber = other.mNumber;
    mText.swap(other.mText);
    mContent.swap(other.mContent);
    return *this;
}

DevValue::DevValue(std::initializer_list<Entry> entries) : mType(SFSType::Object) {
    for (const Entry& each : entries) OwnMember(each.key) = each.value;
}

DevValue::DevValue(const SFSObject& object) : mType(object ? SFSType::Object : SFSType::Null) {
    for (const SFSValue& each : object) {
        Unshared().keys.emplace_back(each.Key());
        Unshared().items.emplace_back(each);
    }
}

DevValue::DevValue(const SFSArray& array) : mType(array ? SFSType::Array : SFSType::Null) {
    for (const SFSValue& each : array) Unshared().items.emplace_back(each);
}

DevValue::DevValue(const SFSValue& value) {
    switch (value.Type()) {
        case SFSType::Null:
        case SFSType::Class: return;
        case SFSType::Bool: mInteger = value.ToBool(); break;
        case SFSType::Byte:
        case SFSType::Short:
        case SFSType::Int:
        case SFSType::Long: mInteger = value.ToLong(); break;
        case SFSType::Float:
        case SFSType::Double: mNumber = value.ToDouble(); break;
        case SFSType::UtfString: mText = value.ToUtfString(); break;
        case SFSType::Text: mText = value.AsText(); break;
        case SFSType::Object: *this = value.As<SFSObject>(); break;
        default: *this = value.Elements(); break;
    }
    // Set after the switch, because assigning to *this in the last cases replaces the type too. A
    // list thus keeps the wire type it came with, such as IntArray.
    mType = value.Type();
}

DevValue DevValue::Object() { return SFSObject(); }

DevValue DevValue::List(const std::vector<DevValue>& items, SFSType as) {
    DevValue list;
    list.mType = as;
    if (!items.empty()) list.Unshared().items.assign(items.begin(), items.end());
    return list;
}

// ---- contents ----

const std::list<DevValue>& DevValue::Items() const {
    static const std::list<DevValue> none;
    return mContent ? mContent->items : none;
}

// For changes within this class, which hand out no reference to an item.
DevValue::Content& DevValue::Unshared() {
    // A content that a copy shares is cloned before the write. The clone has new items, so a
    // pointer that Member gave before this call belongs to the old content.
    if (!mContent || mContent.use_count() > 1)
        mContent = mContent ? std::make_shared<Content>(*mContent) : std::make_shared<Content>();
    return *mContent;
}

// Serves callers that get a reference to an item, even to read it: the reference must also show later changes.
DevValue::Content& DevValue::HandOut() const {
    // Unshared must run before the mark is set, or the copies that share the content would be
    // marked along with it.
    Content& content = const_cast<DevValue*>(this)->Unshared();
    content.isHandedOut = true;
    return content;
}

const DevValue* DevValue::Member(std::string_view key) const {
    if (!mContent) return nullptr;
    auto item = mContent->items.begin();
    for (const std::string& each : mContent->keys) {
        if (each == key) return &*item;
        ++item;
    }
    return nullptr;
}

// For reading without keeping a reference.
const DevValue& DevValue::Peek(std::string_view key) const {
    static const DevValue none;
    const DevValue* member = Member(key);
    return member ? *member : none;
}

DevValue& DevValue::OwnMember(std::string_view key) {
    // Null passes, so writing a key turns an empty value into an object. Its type stays Null, and
    // IsObject tells it by its members.
    if (mType != SFSType::Object && mType != SFSType::Null)
        throw std::logic_error(Format("the game server looks for {0} in what is no object", key));
    Content& content = Unshared();
    if (const DevValue* member = Member(key)) return const_cast<DevValue&>(*member);
    content.keys.emplace_back(key);
    return content.items.emplace_back();
}

// ---- a single value ----

bool DevValue::IsNone() const { return mType == SFSType::Null && std::ranges::all_of(Items(), &DevValue::IsNone); }

int64_t DevValue::Long() const {
    if (!mText.empty()) return NumberOrZero<int64_t>(mText);
    // A single value leaves one of the two fields at 0, so the sum reads it without asking for the
    // type. Fractions are cut off: 3.9 gives 3.
    return mInteger + static_cast<int64_t>(mNumber);
}

double DevValue::Double() const {
    if (!mText.empty()) return NumberOrZero<double>(mText);
    return mNumber + static_cast<double>(mInteger);
}

std::string DevValue::Text() const {
    if (mType == SFSType::Float || mType == SFSType::Double) return Format("{0}", mNumber);
    return mType >= SFSType::Bool && mType <= SFSType::Long ? std::to_string(mInteger) : mText;
}

DevValue& DevValue::operator+=(int64_t amount) {
    if (mType == SFSType::Float || mType == SFSType::Double) {
        mNumber += static_cast<double>(amount);
        return *this;
    }
    const int64_t sum = Long() + amount;
    if (mType == SFSType::UtfString) return *this = std::to_string(sum);
    // A sum beyond 32 bits is changed by the cast and so kept as a Long: 2147483647 plus 1 becomes
    // the long 2147483648. Bool, Byte and Short turn into Int, and none counts from 0.
    if (mType == SFSType::Long || sum != static_cast<int32_t>(sum)) return *this = sum;
    return *this = static_cast<int32_t>(sum);
}

bool DevValue::operator==(const DevValue& other) const {
    const auto isWhole = [](SFSType type) { return type >= SFSType::Bool && type <= SFSType::Long; };
    const auto isWritten = [](const DevValue& integer, std::string_view text) {
        // Room for the longest int64_t, -9223372036854775808 with its 20 characters; to_chars adds
        // no terminating zero. As the written forms are compared, "07" isn't equal to 7.
        char digits[20];
        return text == std::string_view(digits, std::to_chars(digits, std::end(digits), integer.mInteger).ptr);
    };
    if (isWhole(mType) && isWhole(other.mType)) return mInteger == other.mInteger;
    if (isWhole(mType) && other.mType == SFSType::UtfString) return isWritten(*this, other.mText);
    if (mType == SFSType::UtfString && isWhole(other.mType)) return isWritten(other, mText);
    if (mType == SFSType::UtfString && other.mType == SFSType::UtfString) return mText == other.mText;
    // The kind of list doesn't count, so an IntArray equals an Array with the same numbers in the
    // same order.
    if (IsList() || other.IsList())
        return IsList() && other.IsList() && (mContent == other.mContent || Items() == other.Items());
    // ChangesSince reports removed keys as well, so one direction is enough. The order of keys
    // doesn't count.
    if (IsObject() || other.IsObject()) return IsObject() && other.IsObject() && ChangesSince(other).IsNone();
    return IsNone() == other.IsNone() && Text() == other.Text();
}

// ---- an object ----

const DevValue& DevValue::operator[](std::string_view key) const {
    // The content must be this value's own before the item is looked up; a later write would
    // otherwise clone it and leave the caller's reference behind. For a missing key it can stay
    // shared.
    if (mContent && !mContent->isHandedOut && Member(key)) HandOut();
    return Peek(key);
}

DevValue& DevValue::operator[](std::string_view key) {
    DevValue& member = OwnMember(key);
    HandOut();
    return member;
}

// Remove leaves the key in place with a none value, so such keys are skipped. The names are
// copies, which lets callers change the object while they go through them.
std::vector<std::string> DevValue::Keys() const {
    std::vector<std::string> present;
    if (!mContent) return present;
    ForEachMember(*mContent, [&](const std::string& key, const DevValue& value) {
        if (!value.IsNone()) present.push_back(key);
    });
    return present;
}

std::vector<std::pair<std::string, DevValue*>> DevValue::Members() {
    std::vector<std::pair<std::string, DevValue*>> members;
    if (!mContent) return members;
    ForEachMember(HandOut(), [&](const std::string& key, DevValue& value) {
        if (!value.IsNone()) members.emplace_back(key, &value);
    });
    return members;
}

DevValue& DevValue::Merge(const DevValue& other) {
    if (other.IsNone()) return *this;
    // Two objects are joined key by key; other values, lists too, are replaced whole. {a: {b: 1,
    // c: 2}} merged with {a: {c: 3}} gives {a: {b: 1, c: 3}}.
    if (!IsObject() || !other.IsObject()) return *this = other;
    if (!other.mContent) return *this;
    // Holding it keeps the content alive if the merge replaces the member it came from. It also
    // makes Unshared clone before a write to this same content, so the loop isn't disturbed.
    const std::shared_ptr<Content> added = other.mContent;  // which may be a part of this one
    ForEachMember(*added, [this](const std::string& key, const DevValue& value) {
        if (!value.IsNone()) OwnMember(key).Merge(value);
    });
    return *this;
}

DevValue DevValue::Only(std::initializer_list<std::string_view> keys) const {
    DevValue part = Object();
    for (std::string_view key : keys) part.OwnMember(key) = Peek(key);
    return part;
}

// ---- a list ----

bool DevValue::IsList() const { return mType >= SFSType::BoolArray && mType <= SFSType::Array; }

DevValue& DevValue::Add(DevValue item) {
    if (IsNone()) *this = List();
    if (!IsList()) throw std::logic_error("the game server adds to what is no list");
    return HandOut().items.emplace_back(std::move(item));
}

const DevValue& DevValue::At(int32_t index) const {
    if (index < 0 || index >= Size()) throw DevError(noSuchThing);
    return *std::next(begin(), index);
}

// The const version has made the content this value's own through begin(), so a write through the
// result can't reach a copy.
DevValue& DevValue::At(int32_t index) { return const_cast<DevValue&>(std::as_const(*this).At(index)); }

bool DevValue::Contains(const DevValue& item) const { return std::ranges::count(Items(), item) > 0; }

void DevValue::RemoveItem(DevValue item) {
    RemoveIf([&](const DevValue& each) { return each == item; });
}

const DevValue* DevValue::Find(std::string_view key, const DevValue& value) const {
    // Marked before the search, as the result points into the content. Items without the key
    // compare as none, so a search for none finds the first of them.
    for (const DevValue& each : HandOut().items)
        if (each.Peek(key) == value) return &each;
    return nullptr;
}

DevValue* DevValue::Find(std::string_view key, const DevValue& value) {
    return const_cast<DevValue*>(std::as_const(*this).Find(key, value));
}

const DevValue& DevValue::Get(std::string_view key, const DevValue& value) const {
    if (const DevValue* found = Find(key, value)) return *found;
    throw DevError(noSuchThing);
}

DevValue& DevValue::Get(std::string_view key, const DevValue& value) {
    return const_cast<DevValue&>(std::as_const(*this).Get(key, value));
}

DevValue& DevValue::Ensure(std::string_view key, const DevValue& value) {
    if (DevValue* found = Find(key, value)) return *found;
    return Add({{key, value}});
}

void DevValue::RemoveWhere(std::string_view key, DevValue value) {
    RemoveIf([&](const DevValue& each) { return each.Peek(key) == value; });
}

void DevValue::RemoveIf(const std::function<bool(const DevValue&)>& isGone) {
    if (IsList()) HandOut().items.remove_if(isGone);
}

DevValue DevValue::TakeFirst() {
    if (Size() == 0) return {};
    std::list<DevValue>& items = HandOut().items;
    DevValue first = std::move(items.front());
    items.pop_front();
    return first;
}

void DevValue::Truncate(int32_t size) {
    // Without the test, resize would fill up a shorter list with none items.
    if (Size() > size) HandOut().items.resize(size);
}

// ---- as a whole ----

template <class T, class Read>
std::vector<T> DevValue::ItemsAs(Read read) const {
    std::vector<T> list;
    for (const DevValue& each : Items()) list.push_back(static_cast<T>((each.*read)()));
    return list;
}

template <class Put>
void DevValue::Store(const Put& put) const {
    // The C++ type passed to put stands for the wire type, so the casts matter even where they
    // don't change the number.
    switch (mType) {
        case SFSType::Bool: return put(Bool());
        case SFSType::Byte: return put(static_cast<uint8_t>(mInteger));
        case SFSType::Short: return put(static_cast<int16_t>(mInteger));
        case SFSType::Int: return put(Int());
        case SFSType::Long: return put(mInteger);
        case SFSType::Float: return put(static_cast<float>(mNumber));
        case SFSType::Double: return put(mNumber);
        case SFSType::UtfString:
        case SFSType::Text: return put(mText);
        case SFSType::BoolArray: return put(ItemsAs<bool>(&DevValue::Bool));
        case SFSType::ByteArray: return put(ItemsAs<uint8_t>(&DevValue::Int));
        case SFSType::ShortArray: return put(ItemsAs<int16_t>(&DevValue::Int));
        case SFSType::IntArray: return put(ItemsAs<int32_t>(&DevValue::Int));
        case SFSType::LongArray: return put(ItemsAs<int64_t>(&DevValue::Long));
        case SFSType::FloatArray: return put(ItemsAs<float>(&DevValue::Double));
        case SFSType::DoubleArray: return put(ItemsAs<double>(&DevValue::Double));
        case SFSType::UtfStringArray: return put(ItemsAs<std::string>(&DevValue::Text));
        case SFSType::Array: break;
        // Object and Null end here. A Null value with members is written as an object, and a none
        // item of an Array is passed on as a null object.
        default: return put(IsNone() ? SFSObject(nullptr) : ToObject());
    }
    SFSArray array;
    const IntoList add{array};
    for (const DevValue& each : Items()) each.Store(add);
    put(array);
}

SFSObject DevValue::ToObject() const {
    SFSObject object;
    if (!mContent) return object;
    ForEachMember(*mContent, [&object](const std::string& key, const DevValue& value) {
        // Store passes a Text on as a plain string, just like a UtfString, so PutText is needed to
        // keep the two apart.
        if (value.mType == SFSType::Text)
            object.PutText(key, value.mText);
        else if (!value.IsNone())
            value.Store([&](const auto& stored) { object.Put(key, stored); });
    });
    return object;
}

DevValue DevValue::WithOtherLists() const {
    DevValue other = *this;
    // Unshared gives the copy its own items before they are converted, so this value stays as it
    // is.
    if (mContent)
        for (DevValue& each : other.Unshared().items) each = each.WithOtherLists();
    if (!IsList()) return other;
    other.mType = SFSType::Array;
    // Plain lists are done by now. An empty Array has no item to take a type from and stays an
    // Array.
    if (mType != SFSType::Array || Size() == 0) return other;
    const SFSType first = Items().front().mType;
    const bool canBePlain = first >= SFSType::Bool && first <= SFSType::UtfString &&
                            std::ranges::all_of(Items(), [first](const DevValue& each) { return each.mType == first; });
    // The types of plain lists follow those of their items in the same order.
    constexpr int toList = static_cast<int>(SFSType::BoolArray) - static_cast<int>(SFSType::Bool);
    // The Ints 1 and 2 make an IntArray, while 1 beside "a" stays an Array.
    if (canBePlain) other.mType = static_cast<SFSType>(static_cast<int>(first) + toList);
    return other;
}

// From {a: 1, b: 2} to {a: 1, c: 3} the result is {c: 3, -b: []}. Equality decides what has
// changed, so a 7 that becomes the text "7" isn't recorded.
DevValue DevValue::ChangesSince(const DevValue& earlier) const {
    DevValue changes;
    if (mContent == earlier.mContent) return changes;
    for (const std::string& key : Keys()) {
        const DevValue &now = Peek(key), &then = earlier.Peek(key);
        // Equal nested objects leave a none value here, which Keys and IsNone pass over. A changed
        // list is recorded whole.
        if (now.IsObject() && then.IsObject())
            changes.OwnMember(key) = now.ChangesSince(then);
        else if (now != then)
            changes.OwnMember(key) = now;
    }
    for (const std::string& key : earlier.Keys())
        if (!Has(key)) changes.OwnMember(removedMark + key) = DevValue::List();
    return changes;
}

void DevValue::Apply(const DevValue& changes) {
    for (const std::string& key : changes.Keys()) {
        const DevValue& change = changes[key];
        // A marked key with another value than an empty list is set like an ordinary one.
        if (key[0] == removedMark && change == List())
            Remove(key.substr(1));
        else if (change.IsObject() && (*this)[key].IsObject())
            (*this)[key].Apply(change);
        else
            (*this)[key] = change;
    }
}
