#pragma once
// The game server's data and replies: a tree of wire values that is changed in place.
//
//   DevValue& building = player["building"].Get("uuid", body.GetUtfString("uuid"));
//   building["level"] += 1;
//   return {{"building", building}, {"cost", {{"wood", 500}}}, {"ids", DevValue::List({1, 2})}};
//
// A missing key reads as none (0, false, an empty text or list), and what is none isn't sent. A value has the wire type
// of what it was made from: int64_t is a long, an enumeration an int. References last until their value is removed. A
// copy costs little until somebody looks into it.

#include <functional>
#include <list>
#include <memory>

#include "net/data/SFSObject.h"

// Thrown by a handler: the command is answered with this error code, which is the key of a text.
struct DevError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class DevValue {
public:
    struct Entry;

    DevValue() = default;
    DevValue(std::initializer_list<Entry> entries);
    DevValue(bool value) : mType(SFSType::Bool), mInteger(value) {}
    DevValue(int32_t value) : mType(SFSType::Int), mInteger(value) {}
    DevValue(int64_t value) : mType(SFSType::Long), mInteger(value) {}
    DevValue(float value) : mType(SFSType::Float), mNumber(value) {}
    DevValue(double value) : mType(SFSType::Double), mNumber(value) {}
    template <class Enum, class = std::enable_if_t<std::is_enum_v<Enum>>>
    DevValue(Enum value) : DevValue(static_cast<int32_t>(value)) {}
    DevValue(std::string value) : mType(SFSType::UtfString), mText(std::move(value)) {}
    DevValue(std::string_view value) : DevValue(std::string(value)) {}
    DevValue(const char* value) : DevValue(std::string(value)) {}
    DevValue(const void*) = delete;  // would become a bool
    DevValue(const SFSObject& object);
    DevValue(const SFSArray& array);
    DevValue(const SFSValue& value);
    static DevValue Object();  // an empty one
    // `as` may be an array of one type: SFSType::IntArray.
    static DevValue List(const std::vector<DevValue>& items = {}, SFSType as = SFSType::Array);

    DevValue(const DevValue&);
    DevValue(DevValue&&) noexcept;
    DevValue& operator=(DevValue other) noexcept;  // also from a part of itself
    ~DevValue();

    // ---- a single value; read as tolerantly as the client does ----
    bool IsNone() const;
    bool Bool() const { return Long() != 0; }
    int32_t Int() const { return static_cast<int32_t>(Long()); }
    int64_t Long() const;
    double Double() const;
    std::string Text() const;
    DevValue& operator+=(int64_t amount);  // keeps its type if the sum fits
    DevValue& operator-=(int64_t amount) { return *this += -amount; }
    bool operator==(const DevValue& other) const;  // 7, the long 7 and "7" are the same

    // ---- an object ----
    // Adds a missing key, and throws for a list or a text. std::as_const(value)[key] only reads, and finds none there.
    DevValue& operator[](std::string_view key);
    const DevValue& operator[](std::string_view key) const;
    bool Has(std::string_view key) const { return !Peek(key).IsNone(); }
    std::vector<std::string> Keys() const;
    std::vector<std::pair<std::string, DevValue*>> Members();  // each key with its value
    void Remove(std::string_view key) { (*this)[key] = {}; }
    DevValue& Merge(const DevValue& other);  // its keys are set here, at any depth
    DevValue With(const DevValue& other) const { return DevValue(*this).Merge(other); }
    DevValue Only(std::initializer_list<std::string_view> wanted) const;

    // ---- a list ----
    bool IsList() const;
    int32_t Size() const { return static_cast<int32_t>(Items().size()); }
    std::list<DevValue>::iterator begin() { return HandOut().items.begin(); }
    std::list<DevValue>::iterator end() { return HandOut().items.end(); }
    std::list<DevValue>::const_iterator begin() const { return HandOut().items.begin(); }
    std::list<DevValue>::const_iterator end() const { return HandOut().items.end(); }
    DevValue& Add(DevValue item);  // returns the item in its place
    DevValue& At(int32_t index);   // refuses the command when there is none
    const DevValue& At(int32_t index) const;
    bool Contains(const DevValue& item) const;
    void RemoveItem(DevValue item);  // all that are the same; a copy, as it may be one of them
    // The first object with this value under the key; null if there is none.
    DevValue* Find(std::string_view key, const DevValue& value);
    const DevValue* Find(std::string_view key, const DevValue& value) const;
    // Finds it, too, but refuses the command if there is none.
    DevValue& Get(std::string_view key, const DevValue& value);
    const DevValue& Get(std::string_view key, const DevValue& value) const;
    DevValue& Ensure(std::string_view key, const DevValue& value);  // the same, but a missing one is added
    void RemoveWhere(std::string_view key, DevValue value);  // all that have it; a copy, as it may be in one of them
    void RemoveIf(const std::function<bool(const DevValue&)>& isGone);
    DevValue TakeFirst();         // none if the list is empty
    void Truncate(int32_t size);  // removes all behind the first ones
    void Sort(const std::function<bool(const DevValue&, const DevValue&)>& isBefore) { HandOut().items.sort(isBefore); }

    // ---- as a whole ----
    // An object that was made by writing keys to an empty value still has the type Null.
    bool IsObject() const { return mType == SFSType::Object || (mType == SFSType::Null && !IsNone()); }
    SFSObject ToObject() const;
    std::string ToJson() const { return ToObject().ToJson(); }
    // With each list in its other form on the wire: a plain list as a server array, and the reverse if its items are
    // texts or numbers of one type.
    DevValue WithOtherLists() const;
    // The changes from an earlier state of this object to the present one, and applying them.
    DevValue ChangesSince(const DevValue& earlier) const;
    void Apply(const DevValue& changes);

private:
    struct Content {
        Content() = default;
        Content(const Content& other) : keys(other.keys), items(other.items) {}

        std::vector<std::string> keys;  // of an object, beside its items
        std::list<DevValue> items;
        bool isHandedOut = false;  // somebody may hold a reference to one of its items, so no copy can share it
    };

    const std::list<DevValue>& Items() const;
    // For changes: Unshared for those within this class, HandOut when a caller gets a reference to an item, even to
    // read it.
    Content& Unshared();
    Content& HandOut() const;
    const DevValue* Member(std::string_view key) const;
    const DevValue& Peek(std::string_view key) const;  // for reading without keeping a reference
    DevValue& OwnMember(std::string_view key);         // added if it is missing
    template <class Put>
    void Store(const Put& put) const;
    template <class T, class Read>
    std::vector<T> ItemsAs(Read read) const;

    SFSType mType = SFSType::Null;
    // A single value is in one of these three; the others stay 0 or empty.
    int64_t mInteger = 0;
    double mNumber = 0;
    std::string mText;
    mutable std::shared_ptr<Content> mContent;  // of an object or a list; copies share it
};

struct DevValue::Entry {
    std::string_view key;
    DevValue value;
};
