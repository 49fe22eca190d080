#pragma once
// The typed key/value object that every body, reply and push of the game server is. A model fills itself from one:
//
//   struct MailModel : ISFSModel {
//       std::string Uid;
//       int32_t Type = 0;
//       RefList<RewardModel> Rewards;
//       void ParseFrom(const SFSObject& data) override {
//           data.Take("uid", Uid).Take("type", Type).Read("reward", Rewards);
//       }
//   };
//
// Take keeps the field when the key is missing, Read resets it. Both convert as the EnsureGet readers do: between
// numbers, truths and texts, never failing for a missing key. The plain getters give zero or none for a missing key
// too, but throw SFSTypeError when another type is stored.
//
//   for (const SFSValue& each : data) ...each.Key(), each.ToInt()...      also over an array, whose elements have no keys
//
// A list comes in one of two forms: as a plain list of texts or numbers (a std::vector), or as a server array
// (SFSArray), whose elements each state their type. Every reader of lists takes both; requests have server arrays,
// unless the server wants otherwise: PutSFSArray("uuids", uuids) makes one of a vector.
//
// Objects and arrays are values: a copy costs nothing until one of the two changes, and what is put into an object is
// copied into it. Each is its own wire form (SFSWire.h describes it), so what arrives is read where it lies.

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Ref.h"

class JsonValue;
class SFSObject;
class SFSArray;

enum class SFSType : uint8_t {
    Null = 0,
    Bool = 1,
    Byte = 2,
    Short = 3,
    Int = 4,
    Long = 5,
    Float = 6,
    Double = 7,
    UtfString = 8,
    BoolArray = 9,
    ByteArray = 10,
    ShortArray = 11,
    IntArray = 12,
    LongArray = 13,
    FloatArray = 14,
    DoubleArray = 15,
    UtfStringArray = 16,
    Array = 17,
    Object = 18,
    Class = 19,
    Text = 20  // a long text: the server may send it where a UtfString is usual
};

struct SFSTypeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A model that fills itself from a server object.
class ISFSModel : public virtual Counted {
public:
    virtual void ParseFrom(const SFSObject& data) = 0;
};

struct SFSBytes : Counted {
    explicit SFSBytes(std::string text) : text(std::move(text)) {}
    std::string text;
};

// Where a value lies: behind the byte that states its type.
struct SFSPlace {
    Ref<SFSBytes> bytes;
    uint32_t at = 0;
    SFSType type = SFSType::Null;
};

// The same without keeping the bytes alive: valid only while somebody else does. Most fields are filled from these.
struct SFSSpot {
    const char* at = nullptr;
    SFSType type = SFSType::Null;

    // Tolerant: makes a bool, a number or a std::string of what is stored.
    template <class T>
    void Read(T& value) const;
    template <class T>
    T To() const {
        T value;
        Read(value);
        return value;
    }
};

// A stored value with its type; none for a missing key.
class SFSValue : SFSPlace {
public:
    SFSValue() = default;
    explicit operator bool() const { return bytes != nullptr; }
    SFSType Type() const { return type; }
    std::string_view Key() const;  // lasts as long as the object does

    // Tolerant: what is no number, truth or short text gives zero or an empty text.
    bool ToBool() const { return Spot().To<bool>(); }
    int16_t ToShort() const { return Spot().To<int16_t>(); }
    int32_t ToInt() const { return Spot().To<int32_t>(); }
    int64_t ToLong() const { return Spot().To<int64_t>(); }
    float ToFloat() const { return Spot().To<float>(); }
    double ToDouble() const { return Spot().To<double>(); }
    std::string ToUtfString() const { return Spot().To<std::string>(); }

    // Strict: bool, a number, std::string, a std::vector of these or SFSObject, if exactly that is stored; as an
    // SFSArray any list.
    template <class T>
    T As() const;
    template <class T>
    bool Is() const;             // it is stored as exactly this
    std::string AsText() const;  // the long text

    bool IsList() const { return type >= SFSType::BoolArray && type <= SFSType::Array; }
    SFSArray Elements() const;  // of a list in either form

    // Any field: what the readers give, an enumeration, a property, an object, a model, or a list of these.
    template <class T>
    void Fill(T& field) const;

private:
    friend class SFSArray;
    friend class SFSObject;
    friend class SFSIterator;
    SFSValue(SFSPlace place, uint8_t keyLength) : SFSPlace(std::move(place)), mKeyLength(keyLength) {}
    SFSSpot Spot() const { return {bytes ? bytes.Raw()->text.data() + at : nullptr, type}; }
    void Expect(SFSType wanted) const;
    template <class T>
    static std::string Encode(const T& value);  // with its type
    std::string Encoded() const;

    uint8_t mKeyLength = 0;
};

class SFSIterator {
public:
    const SFSValue& operator*() const { return mValue; }
    SFSIterator& operator++();
    bool operator!=(const SFSIterator& other) const { return mRemaining != other.mRemaining; }

private:
    friend class SFSArray;
    friend class SFSObject;
    SFSIterator() = default;
    explicit SFSIterator(const SFSPlace& container);
    void Enter(uint32_t at);

    SFSValue mValue;
    SFSType mContainer = SFSType::Null;
    int32_t mRemaining = 0;
};

// One that was read may be a plain list, and becomes a server array where it is changed or put into something.
class SFSArray : SFSPlace {
public:
    SFSArray() { type = SFSType::Array; }
    SFSArray(std::nullptr_t) {}
    template <class T>
    SFSArray(const std::vector<T>& values) : SFSArray() {
        for (const T& each : values) Add(each);
    }
    explicit operator bool() const { return type != SFSType::Null; }  // also true for an empty one
    int32_t Size() const;
    SFSIterator begin() const { return SFSIterator(*this); }
    SFSIterator end() const { return {}; }

    std::vector<SFSObject> Objects() const;  // those of its elements that are objects

    // Strict; throws std::out_of_range outside the array. To read all of an array, walk it.
    SFSValue GetElementAt(int32_t index) const;
    bool EnsureGetBool(int32_t index) const { return GetElementAt(index).As<bool>(); }
    int16_t EnsureGetShort(int32_t index) const { return GetElementAt(index).As<int16_t>(); }
    int32_t EnsureGetInt(int32_t index) const { return GetElementAt(index).As<int32_t>(); }
    int64_t EnsureGetLong(int32_t index) const { return GetElementAt(index).As<int64_t>(); }
    std::string EnsureGetUtfString(int32_t index) const { return GetElementAt(index).As<std::string>(); }
    SFSObject GetSFSObject(int32_t index) const;
    SFSArray GetSFSArray(int32_t index) const { return GetElementAt(index).As<SFSArray>(); }

    template <class T>  // whatever As can name
    void Add(const T& value);
    void AddBool(bool value) { Add(value); }
    void AddInt(int32_t value) { Add(value); }
    void AddLong(int64_t value) { Add(value); }
    void AddDouble(double value) { Add(value); }
    void AddUtfString(const std::string& value) { Add(value); }
    void AddSFSArray(const SFSArray& value) { Add(value); }
    void AddSFSObject(const SFSObject& value) { Add(value); }

private:
    friend class SFSValue;
    explicit SFSArray(SFSPlace place) : SFSPlace(std::move(place)) {}
    SFSArray WithTypes() const;  // as a server array
    void Append(std::string_view element);
};

class SFSObject : SFSPlace {
public:
    SFSObject() { type = SFSType::Object; }
    SFSObject(std::nullptr_t) {}
    explicit operator bool() const { return type != SFSType::Null; }  // also true for an empty one
    int32_t Size() const;
    SFSIterator begin() const { return SFSIterator(*this); }
    SFSIterator end() const { return {}; }
    SFSValue GetData(std::string_view key) const;
    bool ContainsKey(std::string_view key) const { return bool(GetData(key)); }
    std::vector<std::string> GetKeys() const;

    std::string_view Wire() const;  // lasts until the object changes
    // The object that takes up a part of these bytes, without copying it; throws BytesError when none does.
    static SFSObject FromWire(const Ref<SFSBytes>& bytes, size_t at, size_t size);
    std::string ToJson() const;
    // For data that people write: {"uid": "7", "level": 3, "power:long": 12, "ids:int[]": [1, 2], "list": [{...}]}. A
    // number is an int, a long when it needs one, or a double, unless its key names another type. Throws for what is no
    // object.
    static SFSObject FromJson(std::string_view json);
    static SFSObject FromJsonValue(const JsonValue& json);

    // ---- fill a field, and go on with the next ----
    template <class T>
    const SFSObject& Take(std::string_view key, T& field) const;
    template <class T>
    const SFSObject& Read(std::string_view key, T& field) const;
    // Like Take, for a bool that is sent as a number: only 1 is true.
    template <class T>
    const SFSObject& TakeFlag(std::string_view key, T& field) const;
    // Like Take, for a time that is sent in milliseconds and kept in whole seconds.
    template <class T>
    const SFSObject& TakeSeconds(std::string_view key, T& field) const;
    // A map of models, each under the key that keyOf finds in its object. Of two with one key the later one stays.
    template <class Map, class KeyOf>
    const SFSObject& ReadMap(std::string_view key, Map& map, KeyOf&& keyOf) const;

    // ---- tolerant readers ----
    bool EnsureGetBool(std::string_view key) const { return GetData(key).ToBool(); }
    int16_t EnsureGetShort(std::string_view key) const { return GetData(key).ToShort(); }
    int32_t EnsureGetInt(std::string_view key) const { return GetData(key).ToInt(); }
    int64_t EnsureGetLong(std::string_view key) const { return GetData(key).ToLong(); }
    float EnsureGetFloat(std::string_view key) const { return GetData(key).ToFloat(); }
    double EnsureGetDouble(std::string_view key) const { return GetData(key).ToDouble(); }
    std::string EnsureGetUtfString(std::string_view key) const { return GetData(key).ToUtfString(); }
    std::vector<std::string> EnsureGetUtfStringArray(std::string_view key) const;  // but what is no list throws
    // The value's text read as a number, with a fallback for what is none. Only the last one reads fractions: "2.5"
    // is 2.5 there, and 0 for the readers above.
    int32_t EnsureGetUtfStringAsInt(std::string_view key, int32_t otherwise) const;
    int64_t EnsureGetUtfStringAsLong(std::string_view key, int64_t otherwise) const;
    float EnsureGetUtfStringAsFloat(std::string_view key, float otherwise) const;
    // A number of any type, or its text, as an int32_t, int64_t, float or double; halves go to the even neighbour.
    // Throws SFSTypeError for what the type can't hold; other values give the fallback.
    template <class T>
    T EnsureGetNumericByCast(std::string_view key, T defaultValue) const;
    std::string EnsureGetUtfStringAnyway(std::string_view key) const;  // reads the long text, too

    // ---- strict getters ----
    bool GetBool(std::string_view key) const { return GetData(key).As<bool>(); }
    uint8_t GetByte(std::string_view key) const { return GetData(key).As<uint8_t>(); }
    int16_t GetShort(std::string_view key) const { return GetData(key).As<int16_t>(); }
    int32_t GetInt(std::string_view key) const { return GetData(key).As<int32_t>(); }
    int64_t GetLong(std::string_view key) const { return GetData(key).As<int64_t>(); }
    float GetFloat(std::string_view key) const { return GetData(key).As<float>(); }
    double GetDouble(std::string_view key) const { return GetData(key).As<double>(); }
    std::string GetUtfString(std::string_view key) const { return GetData(key).As<std::string>(); }
    std::string GetText(std::string_view key) const { return GetData(key).AsText(); }
    SFSArray GetSFSArray(std::string_view key) const { return GetData(key).As<SFSArray>(); }
    SFSObject GetSFSObject(std::string_view key) const { return GetData(key).As<SFSObject>(); }

    // ---- writers; a key that is there already keeps its place ----
    template <class T>  // whatever As can name: Put("ids", std::vector<int32_t>{1, 2})
    void Put(std::string_view key, const T& value);
    void PutData(std::string_view key, const SFSValue& value);
    void PutNull(std::string_view key);  // only tests call it
    void PutBool(std::string_view key, bool value) { Put(key, value); }
    void PutByte(std::string_view key, uint8_t value) { Put(key, value); }
    void PutShort(std::string_view key, int16_t value) { Put(key, value); }
    void PutInt(std::string_view key, int32_t value) { Put(key, value); }
    void PutLong(std::string_view key, int64_t value) { Put(key, value); }
    void PutFloat(std::string_view key, float value) { Put(key, value); }
    void PutDouble(std::string_view key, double value) { Put(key, value); }
    void PutUtfString(std::string_view key, const std::string& value) { Put(key, value); }
    void PutText(std::string_view key, const std::string& value);
    void PutSFSArray(std::string_view key, const SFSArray& value) { Put(key, value); }
    void PutSFSObject(std::string_view key, const SFSObject& value) { Put(key, value); }
    void EnsurePutUtfString(std::string_view key, const std::optional<std::string>& value) {
        if (value) Put(key, *value);
    }
    void RemoveElement(std::string_view key);

private:
    friend class SFSValue;
    explicit SFSObject(SFSPlace place);
    SFSSpot Find(std::string_view key) const;  // without a place (`at`) if the key is missing
    SFSSpot SearchAll(std::string_view key) const;
    SFSSpot TakeEntry(uint32_t entry, size_t keyLength) const;  // its value; the next search begins behind it
    void Replace(std::string_view key, std::string_view value);

    mutable uint32_t mNext = 0;  // where to look first: behind the key found last, as readers follow the writer's order
    // A bit for each key that there may be (KeyBit): most models ask for many that aren't there.
    mutable uint64_t mKeyBits = UINT64_MAX;
};

// ---- templates ----

void LogDoubledKey(std::string_view key);

template <class T>
concept SFSModelRef = requires(T field, const SFSObject& data) { field->ParseFrom(data); };
template <class T>
concept SFSRecord = requires(T field, const SFSObject& data) { field.ParseFrom(data); };
template <class T>
concept SFSProperty = requires(T field) { field.SetValue(field.Value()); };

template <class T>
concept SFSPlain = std::is_arithmetic_v<T> || std::is_enum_v<T> || std::is_same_v<T, std::string>;
template <class T>
concept SFSNumbers = std::is_same_v<T, std::vector<int32_t>> || std::is_same_v<T, std::vector<int64_t>> ||
                     std::is_same_v<T, std::vector<float>> || std::is_same_v<T, std::vector<double>>;

template <SFSPlain T>
void FillPlain(const SFSSpot& spot, T& field) {
    if constexpr (std::is_same_v<T, bool> || std::is_floating_point_v<T> || std::is_same_v<T, std::string>)
        spot.Read(field);
    else if constexpr (std::is_enum_v<T> || sizeof(T) == 4)
        field = static_cast<T>(spot.To<int32_t>());
    else if constexpr (sizeof(T) == 8)
        field = static_cast<T>(spot.To<int64_t>());
    else
        field = static_cast<T>(spot.To<int16_t>());
}

// Elements that aren't the objects which a list of models needs are left out.
template <class List>
void FillList(const SFSValue& value, List& list) {
    using Element = typename List::value_type;
    if constexpr (SFSNumbers<List>)
        if (value.Is<List>()) return void(list = value.As<List>());
    list.clear();
    const SFSArray elements = value.Elements();
    if constexpr (requires { list.reserve(1); }) list.reserve(elements.Size());
    for (const SFSValue& each : elements) {
        if constexpr (SFSModelRef<Element> || SFSRecord<Element>)
            if (each.Type() != SFSType::Object) continue;
        Element element{};
        each.Fill(element);
        list.push_back(std::move(element));
    }
}

template <class T>
void SFSValue::Fill(T& field) const {
    if constexpr (SFSPlain<T>) {
        FillPlain(Spot(), field);
    } else if constexpr (std::is_same_v<T, SFSObject> || std::is_same_v<T, SFSArray>) {
        field = As<T>();
    } else if constexpr (SFSProperty<T>) {
        std::decay_t<decltype(field.Value())> value{};
        Fill(value);
        field.SetValue(std::move(value));
    } else if constexpr (SFSRecord<T>) {
        if (const SFSObject data = As<SFSObject>()) field.ParseFrom(data);
    } else if constexpr (SFSModelRef<T>) {
        field = nullptr;
        if (SFSObject data = As<SFSObject>()) {
            auto model = Make<typename T::Type>();
            model->ParseFrom(data);
            field = std::move(model);
        }
    } else {
        FillList(*this, field);
    }
}

template <class T>
const SFSObject& SFSObject::Take(std::string_view key, T& field) const {
    if constexpr (SFSPlain<T>) {
        if (const SFSSpot spot = Find(key); spot.at) FillPlain(spot, field);
    } else if (SFSValue value = GetData(key)) {
        value.Fill(field);
    }
    return *this;
}

template <class T>
const SFSObject& SFSObject::Read(std::string_view key, T& field) const {
    if constexpr (SFSPlain<T>) {
        field = T();
        return Take(key, field);
    }
    if (SFSValue value = GetData(key))
        value.Fill(field);
    else if constexpr (SFSProperty<T>)
        field.SetValue({});
    else if constexpr (std::is_same_v<T, SFSObject> || std::is_same_v<T, SFSArray>)
        field = nullptr;
    else
        field = T();
    return *this;
}

template <class T>
const SFSObject& SFSObject::TakeFlag(std::string_view key, T& field) const {
    const SFSSpot spot = Find(key);
    if (!spot.at) return *this;
    const bool isTrue = spot.To<int32_t>() == 1;
    if constexpr (SFSProperty<T>)
        field.SetValue(isTrue);
    else
        field = isTrue;
    return *this;
}

template <class T>
const SFSObject& SFSObject::TakeSeconds(std::string_view key, T& field) const {
    if (const SFSSpot spot = Find(key); spot.at) field = static_cast<T>(spot.To<int64_t>() / 1000);
    return *this;
}

template <class Map, class KeyOf>
const SFSObject& SFSObject::ReadMap(std::string_view key, Map& map, KeyOf&& keyOf) const {
    map.Clear();
    for (const SFSValue& each : GetSFSArray(key)) {
        if (each.Type() != SFSType::Object) continue;
        const SFSObject data = each.As<SFSObject>();
        const auto place = keyOf(data);
        if (map.Has(place)) LogDoubledKey(key);
        each.Fill(map[place]);
    }
    return *this;
}
