/*
 * Keeps server objects in their encoded form and reads them in place. Objects, arrays and values
 * are places: a shared buffer, a position and a type. Data from outside enters through FromWire,
 * which checks it once; the readers then rely on the sizes in it. Lookups go through Find, which
 * remembers where the last one ended. Changes go through Splice, which first copies bytes that
 * others share or that belong to a larger object. As wants the exact type, while Read converts.
 */
#include "net/data/SFSObject.h"

#include <bit>
#include <cmath>
#include <cstring>

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/math/Round.h"
#include "engine/text/Parse.h"
#include "net/data/SFSTolerance.h"
#include "net/data/SFSWire.h"

static_assert(std::endian::native == std::endian::little, "numbers are stored as they go over the line");

ENUM_NAMES(SFSType, Null, Bool, Byte, Short, Int, Long, Float, Double, UtfString, BoolArray, ByteArray, ShortArray,
           IntArray, LongArray, FloatArray, DoubleArray, UtfStringArray, Array, Object, Class, Text)

namespace {

using SFSWire::ElementType;

int tolerances = 0;  // how many SFSTolerance exist

// Logs a fault in the data if it may pass. False: it may not.
bool Tolerate(const std::string& fault) {
    // Callers throw in this case, so a fault is either logged here or raised there.
    if (tolerances == 0) return false;
    Log::Error("In the server's data {0}", fault);
    return true;
}

constexpr uint32_t headSize = 8;       // of an object or array: its size and its count
constexpr uint32_t entryHeadSize = 2;  // of an object's entry: the key's length and the value's type; the key follows

// Maps a C++ type to the type it is stored as. Null stands for types that have no mapping.
template <class T>
constexpr SFSType typeOf = SFSType::Null;
template <>
constexpr SFSType typeOf<bool> = SFSType::Bool;
template <>
constexpr SFSType typeOf<uint8_t> = SFSType::Byte;
template <>
constexpr SFSType typeOf<int16_t> = SFSType::Short;
template <>
constexpr SFSType typeOf<int32_t> = SFSType::Int;
template <>
constexpr SFSType typeOf<int64_t> = SFSType::Long;
template <>
constexpr SFSType typeOf<float> = SFSType::Float;
template <>
constexpr SFSType typeOf<double> = SFSType::Double;
template <>
constexpr SFSType typeOf<std::string> = SFSType::UtfString;
// A list's type lies a fixed distance above its element's, so vector<int32_t> gives IntArray and
// vector<std::string> gives UtfStringArray.
template <class T>
constexpr SFSType typeOf<std::vector<T>> =
    static_cast<SFSType>(static_cast<int>(typeOf<T>) + SFSWire::FromElementToArray);
template <>
constexpr SFSType typeOf<SFSArray> = SFSType::Array;
template <>
constexpr SFSType typeOf<SFSObject> = SFSType::Object;

uint32_t Width(SFSType type) { return SFSWire::Widths[static_cast<int>(type)]; }
// Lists of strings aren't among them: their elements differ in length, so they carry a count.
bool IsNumberArray(SFSType type) { return type >= SFSType::BoolArray && type <= SFSType::DoubleArray; }

// ---- reading ----

template <class T>
T Load(const char* at) {
    T value;
    // Values lie at arbitrary positions, and a direct read through a cast pointer would need
    // alignment.
    std::memcpy(&value, at, sizeof value);
    return value;
}
template <class T>
T Load(const SFSPlace& place, uint32_t offset = 0) {
    return Load<T>(place.bytes->text.data() + place.at + offset);
}

uint32_t PayloadSize(const char* at, SFSType type) {
    // An Int takes 4 bytes; the string "abc" takes 4 for its size and 3 for its text, together 7.
    return type < SFSType::UtfString ? Width(type) : 4 + Load<uint32_t>(at);
}

uint32_t End(const SFSPlace& place) { return place.at + PayloadSize(place.bytes->text.data() + place.at, place.type); }

std::string_view Content(const char* at) { return {at + 4, Load<uint32_t>(at)}; }  // what follows the size
std::string_view Content(const SFSPlace& place) { return Content(place.bytes->text.data() + place.at); }

int32_t Count(const SFSPlace& container) {
    if (container.bytes == nullptr) return 0;
    // Lists of numbers store no count. 12 bytes in an IntArray mean 12 / 4 = 3 elements.
    if (IsNumberArray(container.type)) return Load<uint32_t>(container) / Width(ElementType(container.type));
    return Load<int32_t>(container, 4);
}

// Keys are short: a call would take longer than this comparison, which reads both ends as numbers. Longer ones are left
// to the search.
template <class Number>
bool HaveSameEnds(const char* a, const char* b, size_t size) {
    // The two reads may overlap. For a key of 11 bytes and 64-bit numbers they cover bytes 0 to 7
    // and 3 to 10, so none is left out.
    const size_t last = size - sizeof(Number);
    return Load<Number>(a) == Load<Number>(b) && Load<Number>(a + last) == Load<Number>(b + last);
}
bool IsShortKeyAt(const char* at, std::string_view key) {
    const size_t size = key.size();
    // Two reads of 8 bytes cover at most 16. Comparing the lengths first also keeps the reads
    // below within the stored key. A false only means "not proven": Find then asks SearchAll.
    if (static_cast<uint8_t>(*at) != size || size == 0 || size > 16) return false;
    const char* found = at + entryHeadSize;
    if (size >= 8) return HaveSameEnds<uint64_t>(found, key.data(), size);
    if (size >= 4) return HaveSameEnds<uint32_t>(found, key.data(), size);
    if (size >= 2) return HaveSameEnds<uint16_t>(found, key.data(), size);
    return found[0] == key[0];
}

// ---- writing ----

template <class T>
void WritePayload(std::string& out, const T& value) {
    if constexpr (std::is_arithmetic_v<T>) {
        out.append(reinterpret_cast<const char*>(&value), sizeof value);
    } else if constexpr (std::is_same_v<T, std::string>) {
        WritePayload(out, static_cast<uint32_t>(value.size()));
        out += value;
    } else {
        // The size in front counts bytes, so the elements are gathered first and then written like
        // a string. The shorts 1 and 2 take 4 + 4 = 8 bytes. The string list {"a"} takes 13: size,
        // count, the string's own size and one letter.
        std::string elements;
        if (typeOf<T> == SFSType::UtfStringArray) WritePayload(elements, static_cast<uint32_t>(value.size()));
        for (const typename T::value_type& each : value) WritePayload(elements, each);
        WritePayload(out, elements);
    }
}

std::string_view Slice(const SFSPlace& container) {
    // A container without a buffer reads as an empty one: size 4, count 0. The length is given
    // because the literal contains zeros, at which a plain conversion would stop.
    static constexpr std::string_view empty("\4\0\0\0\0\0\0\0", headSize);
    if (container.bytes == nullptr) return empty;
    return std::string_view(container.bytes->text).substr(container.at, End(container) - container.at);
}

// Replaces an entry of an object or array, in bytes that nobody else sees. Positions count from its beginning: if they
// are the same, the entry is added. An empty one only removes.
void Splice(SFSPlace& container, size_t from, size_t to, std::string_view entry) {
    // Anyone else who holds the buffer must not see the change, and a part of a larger object
    // can't grow in place. Afterwards the buffer holds this container alone, from position 0.
    if (container.bytes == nullptr || container.at != 0 || container.bytes.GetCounter()->Owners() > 1) {
        container.bytes = Make<SFSBytes>(std::string(Slice(container)));
        container.at = 0;
    }
    std::string& text = container.bytes->text;
    // Both are 0 or 1, so replacing an entry leaves the count as it is.
    const uint32_t removed = from != to, added = !entry.empty();
    const uint32_t count = Load<uint32_t>(container, 4) - removed + added;
    text.replace(from, to - from, entry);
    // The size doesn't count its own 4 bytes. Adding the Int "hp" to an empty object takes 2 + 2 +
    // 4 = 8 bytes: the text grows from 8 to 16, the size becomes 12 and the count 1.
    const uint32_t size = static_cast<uint32_t>(text.size() - 4);
    std::memcpy(text.data(), &size, 4);
    std::memcpy(text.data() + 4, &count, 4);
}

}  // namespace

// ---- values ----

std::string_view SFSValue::Key() const {
    // The key stands directly before the value, so its length is enough to find it. The view
    // points into the buffer and ends with it.
    return bytes ? std::string_view(bytes->text).substr(at - mKeyLength, mKeyLength) : std::string_view();
}

namespace {

// Only numbers above 0 are true: 0.5 is, -1 isn't. Fractions are compared as doubles, since
// cutting 0.5 to a whole number would make it false.
bool TruthOf(const SFSSpot& spot) {
    switch (spot.type) {
        case SFSType::Float:
        case SFSType::Double: return spot.To<double>() > 0;
        case SFSType::UtfString: return spot.To<int32_t>() > 0;  // true where EnsureGetInt gives more than 0
        default: return spot.To<int64_t>() > 0;
    }
}

template <class T>
T FromFraction(double number) {
    // In C++ a plain cast of a fraction that the whole type can't hold is undefined, so whole
    // numbers go through TruncateTo.
    if constexpr (std::is_integral_v<T>)
        return TruncateTo<T>(number);
    else
        return static_cast<T>(number);
}

// The lenient reading: it converts between number types and gives 0 for nulls, lists and objects.
// Whole numbers that are too wide lose their upper bits, so the Long 4294967301 read as int32_t
// gives 5. Texts are parsed as whole numbers even if a fraction is wanted.
template <class T>
T NumberOf(const SFSSpot& spot) {
    using Whole = std::conditional_t<std::is_integral_v<T>, T, int64_t>;
    switch (spot.type) {
        case SFSType::Bool: return Load<uint8_t>(spot.at) != 0;
        case SFSType::Byte: return static_cast<T>(Load<uint8_t>(spot.at));
        case SFSType::Short: return static_cast<T>(Load<int16_t>(spot.at));
        case SFSType::Int: return static_cast<T>(Load<int32_t>(spot.at));
        case SFSType::Long: return static_cast<T>(Load<int64_t>(spot.at));
        case SFSType::Float: return FromFraction<T>(Load<float>(spot.at));
        case SFSType::Double: return FromFraction<T>(Load<double>(spot.at));
        case SFSType::UtfString: return static_cast<T>(NumberOrZero<Whole>(Content(spot.at)));  // "2.5" gives 0
        default: return 0;
    }
}

// Fills the caller's string, so its memory can be used again.
void ReadText(const SFSSpot& spot, std::string& text) {
    switch (spot.type) {
        case SFSType::UtfString: text = Content(spot.at); return;
        case SFSType::Bool: text = NumberText(spot.To<bool>()); return;
        case SFSType::Byte:
        case SFSType::Short:
        case SFSType::Int:
        case SFSType::Long: text = std::to_string(spot.To<int64_t>()); return;
        // Kept apart from doubles: widened to a double, 0.1f would be 0.10000000149.
        case SFSType::Float: text = NumberText(spot.To<float>()); return;
        case SFSType::Double: text = NumberText(spot.To<double>()); return;
        // A Text ends here as well; it is read through AsText.
        default: text.clear();
    }
}

}  // namespace

// Chooses the conversion by the wanted type. Shorts are read as 32 bits and then cut, so 70000
// gives 4464, whether it is stored as a number or as a text.
template <class T>
void SFSSpot::Read(T& value) const {
    if constexpr (std::is_same_v<T, bool>)
        value = TruthOf(*this);
    else if constexpr (std::is_same_v<T, int16_t>)
        value = static_cast<int16_t>(To<int32_t>());
    else if constexpr (std::is_same_v<T, std::string>)
        ReadText(*this, value);
    else
        value = NumberOf<T>(*this);
}
// The body of Read is in this file alone, so other files can link only against the types listed
// here.
template void SFSSpot::Read(bool&) const;
template void SFSSpot::Read(int16_t&) const;
template void SFSSpot::Read(int32_t&) const;
template void SFSSpot::Read(int64_t&) const;
template void SFSSpot::Read(float&) const;
template void SFSSpot::Read(double&) const;
template void SFSSpot::Read(std::string&) const;

namespace {

std::string WrongType(const SFSValue& value, SFSType wanted) {
    return Format("{0} holds {1}, not {2}", value.Key(), EnumText(value.Type()), EnumText(wanted));
}

}  // namespace

void SFSValue::Expect(SFSType wanted) const {
    if (type != wanted) throw SFSTypeError(WrongType(*this, wanted));
}

namespace {

// Decides between "missing" and "wrong". A Null is missing without a word; another type is so only
// while faults are tolerated, and is logged. On false the caller goes on to Expect, which lets the
// right type pass and throws for the rest.
bool CountsAsMissing(const SFSValue& value, SFSType wanted) {
    return value.Type() == SFSType::Null || (value.Type() != wanted && Tolerate(WrongType(value, wanted)));
}

template <class Number>
void CopyNumbers(std::string_view bytes, std::vector<Number>& numbers) {
    numbers.resize(bytes.size() / sizeof(Number));
    // An empty vector may have no memory at all, and memcpy must not be given a null pointer even
    // for 0 bytes.
    if (!bytes.empty()) std::memcpy(numbers.data(), bytes.data(), bytes.size());
}

}  // namespace

// The strict reading: an Int read as int64_t isn't widened but throws SFSTypeError. A missing
// value gives zero, an empty string or list, or an object that is none.
template <class T>
T SFSValue::As() const {
    if constexpr (std::is_same_v<T, SFSArray>) {
        return Elements();
    } else if constexpr (std::is_same_v<T, SFSObject>) {
        if (CountsAsMissing(*this, typeOf<T>)) return nullptr;
        Expect(typeOf<T>);
        // Nothing is decoded or copied: the new object points into the same buffer.
        return T(*this);
    } else {
        T value{};
        if (CountsAsMissing(*this, typeOf<T>)) return value;
        Expect(typeOf<T>);
        if constexpr (std::is_same_v<T, bool>)
            value = Load<uint8_t>(*this) != 0;
        else if constexpr (std::is_arithmetic_v<T>)
            value = Load<T>(*this);
        else if constexpr (std::is_same_v<T, std::string>)
            value = Content(*this);
        else if constexpr (SFSNumbers<T>)
            CopyNumbers(Content(*this), value);
        else
            for (const SFSValue& each : Elements()) value.push_back(each.As<typename T::value_type>());
        // vector<bool> has no array of bools to copy into, so it is filled element by element, as
        // lists of strings are.
        return value;
    }
}

template <class T>
bool SFSValue::Is() const {
    return type == typeOf<T>;
}

std::string SFSValue::AsText() const {
    if (CountsAsMissing(*this, SFSType::Text)) return "";
    Expect(SFSType::Text);
    return std::string(Content(*this));
}

// Accepts typed lists as well as mixed ones, so callers can loop over an IntArray and an Array
// alike. A missing value gives a none array, over which a loop runs zero times.
SFSArray SFSValue::Elements() const {
    if (!IsList() && CountsAsMissing(*this, SFSType::Array)) return nullptr;
    if (!IsList()) Expect(SFSType::Array);
    return SFSArray(*this);
}

// Writes one byte for the type and then the payload: the Int 5 becomes 5 bytes. An object or array
// that is none becomes the single byte for Null. Typed lists are rewritten as mixed ones first,
// because the type byte says Array.
template <class T>
std::string SFSValue::Encode(const T& value) {
    std::string encoded(1, static_cast<char>(typeOf<T>));
    if constexpr (!std::is_same_v<T, SFSObject> && !std::is_same_v<T, SFSArray>)
        WritePayload(encoded, value);
    else if (!value)
        encoded[0] = static_cast<char>(SFSType::Null);
    else if constexpr (std::is_same_v<T, SFSArray>)
        encoded += Slice(value.WithTypes());
    else
        encoded += Slice(value);
    return encoded;
}

// The counterpart of Encode for a value already stored; bytes must be set. It copies, so the
// result outlasts changes to the buffer.
std::string SFSValue::Encoded() const { return static_cast<char>(type) + bytes->text.substr(at, End(*this) - at); }

SFSIterator::SFSIterator(const SFSPlace& container) : mContainer(container.type), mRemaining(Count(container)) {
    // mValue stays without bytes, as there is no entry to stand on.
    if (mRemaining == 0) return;
    mValue.bytes = container.bytes;
    // Lists of numbers have just their size in front; the other containers have a count behind it.
    Enter(container.at + (IsNumberArray(container.type) ? 4 : headSize));
}

SFSIterator& SFSIterator::operator++() {
    --mRemaining;
    // Behind the last entry the container ends, so no further one may be read there.
    if (mRemaining > 0) Enter(End(mValue));
    return *this;
}

// Sets mValue to the entry at this position. Object entries carry key length, type and key,
// elements of mixed arrays just a type, and those of typed lists nothing, so their type follows
// from the container.
void SFSIterator::Enter(uint32_t at) {
    const char* text = mValue.bytes->text.data() + at;
    if (mContainer == SFSType::Object) {
        mValue.mKeyLength = text[0];
        mValue.type = static_cast<SFSType>(text[1]);
        mValue.at = at + entryHeadSize + mValue.mKeyLength;
    } else if (mContainer == SFSType::Array) {
        mValue.type = static_cast<SFSType>(text[0]);
        mValue.at = at + 1;
    } else {
        mValue.type = ElementType(mContainer);
        mValue.at = at;
    }
}

// ---- arrays ----

int32_t SFSArray::Size() const { return Count(*this); }

SFSValue SFSArray::GetElementAt(int32_t index) const {
    if (index < 0 || index >= Size()) throw std::out_of_range("no such element in a server array");
    // Elements differ in length, so this walks from the beginning. To visit a whole array, iterate
    // over it and don't ask by index.
    SFSIterator element = begin();
    for (; index > 0; --index) ++element;
    return *element;
}

SFSObject SFSArray::GetSFSObject(int32_t index) const { return GetElementAt(index).As<SFSObject>(); }

std::vector<SFSObject> SFSArray::Objects() const {
    std::vector<SFSObject> objects;
    for (const SFSValue& each : *this)
        if (each.Type() == SFSType::Object) objects.push_back(each.As<SFSObject>());
    return objects;
}

template <class T>
void SFSArray::Add(const T& value) {
    Append(SFSValue::Encode(value));
}

void SFSArray::Append(std::string_view element) {
    if (type == SFSType::Null) throw NoneError("the server array is none");
    // A typed list has no room for a type before each element, so it is turned into a mixed one
    // before anything is added.
    if (type != SFSType::Array) *this = WithTypes();
    const size_t end = Slice(*this).size();
    // Equal positions make Splice insert without removing anything.
    Splice(*this, end, end, element);
}

// The Ints 1 and 2 take 4 + 8 = 12 bytes as an IntArray and 8 + 2 * 5 = 18 as an Array, where each
// has its type byte.
SFSArray SFSArray::WithTypes() const {
    if (type == SFSType::Array) return *this;
    SFSArray array;
    for (const SFSValue& each : *this) array.Append(each.Encoded());
    return array;
}

// ---- objects ----

int32_t SFSObject::Size() const { return Count(*this); }

namespace {

// One of 64 bits, mostly another one for each key of an object.
uint64_t KeyBit(std::string_view key) {
    // "hp" gives 2 + 7 * 104 + 31 * 112 = 4202, and 4202 & 63 is 42. Two keys may share a bit;
    // that costs a needless search but never hides a key.
    return key.empty() ? 1 : uint64_t(1) << ((key.size() + 7 * key.front() + 31 * key.back()) & 63);
}

}  // namespace

// The first lookup tries the first entry, right behind size and count.
SFSObject::SFSObject(SFSPlace place) : SFSPlace(std::move(place)), mNext(at + headSize) {}

SFSValue SFSObject::GetData(std::string_view key) const {
    const SFSSpot spot = Find(key);
    // A missing key gives a value of type Null, which the readers treat as absent.
    if (!spot.at) return {};
    return SFSValue({bytes, static_cast<uint32_t>(spot.at - bytes->text.data()), spot.type},
                    static_cast<uint8_t>(key.size()));
}

SFSSpot SFSObject::Find(std::string_view key) const {
    if (!bytes) {
        // An object without a buffer may just be empty, and then it has no keys. Only one that is
        // none throws, and not while faults are tolerated.
        if (type == SFSType::Null && tolerances == 0) throw NoneError("the server object is none");
        return {};
    }
    const char* text = bytes.Raw()->text.data();
    const uint32_t end = at + 4 + Load<uint32_t>(text + at);
    // Code that asks for keys in their stored order gets by with one comparison for each. At the
    // end there is no entry to compare, so that is checked first. Lookups move mNext although the
    // method is const.
    return mNext != end && IsShortKeyAt(text + mNext, key) ? TakeEntry(mNext, key.size()) : SearchAll(key);
}

// Moves mNext behind the entry and returns its value. The position must be the beginning of an
// entry, and the length that of its key.
SFSSpot SFSObject::TakeEntry(uint32_t entry, size_t keyLength) const {
    const char* text = bytes.Raw()->text.data() + entry;
    const SFSSpot spot{text + entryHeadSize + keyLength, static_cast<SFSType>(text[1])};
    mNext = entry + entryHeadSize + static_cast<uint32_t>(keyLength) + PayloadSize(spot.at, spot.type);
    return spot;
}

// Begins where the last search ended, and goes once round.
SFSSpot SFSObject::SearchAll(std::string_view key) const {
    // A bit that is not set proves that the key is absent, without reading a single entry.
    if (!(mKeyBits & KeyBit(key))) return {};
    uint64_t passed = 0;
    const char* text = bytes->text.data();
    const uint32_t end = End(*this);
    for (int32_t remaining = Count(*this); remaining > 0; --remaining) {
        // Wraps from the last entry to the first. If "b" was found last among a, b and c, the
        // search goes c, a, b.
        const uint32_t entry = mNext == end ? at + headSize : mNext;
        const std::string_view found(text + entry + entryHeadSize, static_cast<uint8_t>(text[entry]));
        const SFSSpot spot = TakeEntry(entry, found.size());
        if (key == found) return spot;
        passed |= KeyBit(found);
    }
    // Only a full round without success has seen every key, so only then can the bits be trusted.
    mKeyBits = passed;
    return {};
}

std::string_view SFSObject::Wire() const { return Slice(*this); }

SFSObject SFSObject::FromWire(const Ref<SFSBytes>& bytes, size_t at, size_t size) {
    // The readers follow sizes and counts without checking them, so this must come before any
    // access. The object then shares the buffer and may lie in the middle of it.
    SFSWire::CheckObject(std::string_view(bytes->text).substr(at, size));
    return SFSObject(SFSPlace{bytes, static_cast<uint32_t>(at), SFSType::Object});
}

std::vector<std::string> SFSObject::GetKeys() const {
    std::vector<std::string> keys;
    for (const SFSValue& each : *this) keys.emplace_back(each.Key());
    return keys;
}

std::vector<std::string> SFSObject::EnsureGetUtfStringArray(std::string_view key) const {
    std::vector<std::string> list;
    Take(key, list);
    return list;
}

int32_t SFSObject::EnsureGetUtfStringAsInt(std::string_view key, int32_t otherwise) const {
    // The replacement serves texts that are no number; "0" is one and gives 0.
    return ParseNumber<int32_t>(EnsureGetUtfString(key)).value_or(otherwise);
}
int64_t SFSObject::EnsureGetUtfStringAsLong(std::string_view key, int64_t otherwise) const {
    return ParseNumber<int64_t>(EnsureGetUtfString(key)).value_or(otherwise);
}
float SFSObject::EnsureGetUtfStringAsFloat(std::string_view key, float otherwise) const {
    return ParseNumber<float>(EnsureGetUtfString(key)).value_or(otherwise);
}

namespace {

// A number, or the text of one, as another type of number; none if that type can't hold it.
template <class T>
std::optional<T> ConvertedNumber(const SFSValue& value) {
    if (value.Type() == SFSType::UtfString) return ParseNumber<T>(value.ToUtfString());
    // For fractions no fit is checked, so a large Long may lose its last digits.
    if (std::is_floating_point_v<T>) return static_cast<T>(value.ToDouble());
    if (value.Type() == SFSType::Float || value.Type() == SFSType::Double) {
        // Rounds to the nearest whole number, so 2.6 gives 3, unlike the lenient reading, which
        // cuts it to 2. If the type can't hold the result, as with 3e9 for int32_t, the comparison
        // fails and there is no number.
        const double nearest = std::nearbyint(value.ToDouble());
        const T whole = TruncateTo<T>(nearest);
        return whole == nearest ? std::optional(whole) : std::nullopt;
    }
    const T whole = static_cast<T>(value.ToLong());
    // The Long 3000000000 cut to int32_t is -1294967296, which differs, so it isn't passed off as
    // a number.
    return whole == value.ToLong() ? std::optional(whole) : std::nullopt;
}

}  // namespace

template <class T>
T SFSObject::EnsureGetNumericByCast(std::string_view key, T defaultValue) const {
    const SFSValue value = GetData(key);
    // Missing keys, Bools, lists and objects quietly give the default. A text that is no number,
    // or a number that doesn't fit, is a fault instead.
    if (value.Type() < SFSType::Byte || value.Type() > SFSType::UtfString) return defaultValue;
    if (const std::optional<T> number = ConvertedNumber<T>(value)) return *number;
    const std::string fault = Format("{0} is no number of the wanted kind", key);
    if (!Tolerate(fault)) throw SFSTypeError(fault);
    return defaultValue;
}

std::string SFSObject::EnsureGetUtfStringAnyway(std::string_view key) const {
    const SFSValue value = GetData(key);
    // ToUtfString would give an empty string for a Text, so that type is asked for first.
    return value.Type() == SFSType::Text ? value.AsText() : value.ToUtfString();
}

// `value`: encoded, with its type; empty removes the key.
void SFSObject::Replace(std::string_view key, std::string_view value) {
    // The length of a key is stored in one byte.
    if (key.size() > UINT8_MAX) throw std::length_error("a server object's key is too long");
    // With both at the end, the entry is added behind the others.
    size_t from = Slice(*this).size(), to = from;
    // old shares the buffer and must be gone before Splice, which would otherwise count a second
    // owner and copy the bytes at each change.
    if (SFSValue old = GetData(key)) {
        // If the value of "hp" is at 12 in an object that begins at 0, its entry begins at 12 - 2
        // - 2 = 8.
        from = old.at - entryHeadSize - key.size() - at;
        to = End(old) - at;
    }
    std::string entry;
    // value begins with its type, but in an entry the key comes between type and payload, so it is
    // taken apart here.
    if (!value.empty())
        entry.append(1, static_cast<char>(key.size())).append(1, value[0]).append(key).append(value.substr(1));
    // Removing a key that isn't there changes nothing, so no copy is made for it.
    if (from != to || !entry.empty()) Splice(*this, from, to, entry);
    // Splice may have moved the object and shifted its entries, so the remembered position is
    // void. Setting all bits makes lookups search again until a full round has renewed them.
    mNext = at + headSize;
    mKeyBits = UINT64_MAX;
}

template <class T>
void SFSObject::Put(std::string_view key, const T& value) {
    Replace(key, SFSValue::Encode(value));
}

// Keeps the stored type, so a Short stays a Short in the other object.
void SFSObject::PutData(std::string_view key, const SFSValue& value) { Replace(key, value.Encoded()); }

// A null is its type byte alone, the same bytes that Encode gives for an object that is none.
void SFSObject::PutNull(std::string_view key) { Replace(key, std::string(1, static_cast<char>(SFSType::Null))); }

void SFSObject::PutText(std::string_view key, const std::string& value) {
    std::string encoded = SFSValue::Encode(value);
    // A Text is laid out like a UtfString, so changing the type byte is enough.
    encoded[0] = static_cast<char>(SFSType::Text);
    Replace(key, encoded);
}

void SFSObject::RemoveElement(std::string_view key) { Replace(key, {}); }

// A count and not a flag, so when an inner one ends, an outer one still holds.
SFSTolerance::SFSTolerance() { ++tolerances; }
SFSTolerance::~SFSTolerance() { --tolerances; }

void LogDoubledKey(std::string_view key) { Log::Warning("Two entries of \"{0}\" have the same key", key); }

template int32_t SFSObject::EnsureGetNumericByCast(std::string_view, int32_t) const;
template int64_t SFSObject::EnsureGetNumericByCast(std::string_view, int64_t) const;
template float SFSObject::EnsureGetNumericByCast(std::string_view, float) const;
template double SFSObject::EnsureGetNumericByCast(std::string_view, double) const;

// Instantiates the templates whose bodies are in this file. A new stored type needs a typeOf above
// and a line below, or its users won't link.
#define STORED(...)                                         \
    template __VA_ARGS__ SFSValue::As<__VA_ARGS__>() const; \
    template bool SFSValue::Is<__VA_ARGS__>() const;        \
    template void SFSArray::Add(const __VA_ARGS__&);        \
    template void SFSObject::Put(std::string_view, const __VA_ARGS__&);
#define STORED_WITH_LIST(Type) STORED(Type) STORED(std::vector<Type>)
STORED_WITH_LIST(bool)
STORED_WITH_LIST(uint8_t)
STORED_WITH_LIST(int16_t)
STORED_WITH_LIST(int32_t)
STORED_WITH_LIST(int64_t)
STORED_WITH_LIST(float)
STORED_WITH_LIST(double)
STORED_WITH_LIST(std::string)
STORED(SFSArray)
STORED(SFSObject)
