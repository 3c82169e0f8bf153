/*
 * Sends objects through the serializer and back, pins the bytes of one entry and feeds the reader
 * damaged data. Unit writes its fields under keys and reads them in whatever order they come, with
 * its partner nested as an object of its own. Cut or inconsistent data ends the reading and marks
 * it broken, while a value of another kind than its type says throws.
 */
#include "framework/core/util/binary_burger.h"

#include <gtest/gtest.h>

using namespace zpl::binary_burger;

namespace {

/// A unit with the unit that it was fused with.
struct Unit : serializable {
    enum Key { kName, kLevel, kPower, kId, kRate, kPartner };

    void write(serializer& out) const override
    {
        out.put(kName, value_t(name));
        out.put(kLevel, level);
        out.put(kPower, power);
        out.put(kId, id);
        out.put(kRate, rate);
        // Without a partner no entry is written, so reading leaves the partner that the target had
        // before.
        if (partner) out.put_object(kPartner, *partner);
    }
    void read(deserializer& in) override
    {
        // Ends at the last entry and also at broken data. A key that the switch doesn't know is
        // passed over.
        while (const auto entry = in.next()) {
            const value_t& value = entry->value;
            switch (entry->key) {
            case kName: name = value.bytes; break;
            case kLevel: level = uint32_t(value.integer); break;
            case kPower: power = float(value.real); break;
            case kId: id = value.integer; break;
            case kRate: rate = value.real; break;
            case kPartner: {
                deserializer inner(value.bytes);
                partner = std::make_shared<Unit>();
                partner->read(inner);
            }
            }
        }
    }

    std::string name;
    uint32_t level = 0;
    float power = 0;
    int64_t id = 0;
    double rate = 0;
    std::shared_ptr<Unit> partner;
};

Unit unit(const std::string& name, int64_t id)
{
    Unit unit;
    unit.name = name;
    // Above INT32_MAX, so a signed 32-bit step on the way would show. 0.1 has no exact binary
    // form, so lost precision would show too.
    unit.level = 4'000'000'000;
    unit.power = 0.1f;
    unit.id = id;
    unit.rate = 0.1;
    return unit;
}

void expectSame(const Unit& read, const Unit& written)
{
    EXPECT_EQ(read.name, written.name);
    EXPECT_EQ(read.level, written.level);
    EXPECT_EQ(read.power, written.power);
    EXPECT_EQ(read.id, written.id);
    EXPECT_EQ(read.rate, written.rate);
}

} // namespace

TEST(BinaryBurger, ARowOfObjectsComesBackWhole)
{
    Unit first = unit("ゆうき", -(1LL << 40));
    // The explicit length keeps the zero byte, at which a plain literal would end.
    first.partner = std::make_shared<Unit>(unit(std::string("a\0b", 3), 7));
    object_array_burger array;
    array.add(first);
    array.add(Unit());

    object_array_unburger objects(array.bytes());
    Unit read;
    ASSERT_TRUE(objects.get_object(read));
    expectSame(read, first);
    ASSERT_TRUE(read.partner);
    expectSame(*read.partner, *first.partner);
    EXPECT_TRUE(objects.get_object(read));
    // The same Unit is read into again, so the empty name must have been written to replace the
    // first one.
    EXPECT_EQ(read.name, "");
    EXPECT_FALSE(objects.get_object(read));
}

TEST(BinaryBurger, AnEntryIsKeyTypeLengthAndValue)
{
    serializer out;
    out.put(1, value_t("ab"));
    // Key, type and length take five bytes each and the value three, 18 together. The literal is
    // split because \xa2 would otherwise swallow the a and b as hex digits.
    EXPECT_EQ(out.bytes(), std::string("\xce\0\0\0\1\xce\x60\0\0\x10\xce\0\0\0\2\xa2"
                                       "ab",
                                       18));
}

TEST(BinaryBurger, CutAndBentDataEndsTheReading)
{
    serializer out;
    out.put(1, value_t("a name"));
    const std::string whole = out.bytes();
    for (size_t length = 1; length < whole.size(); ++length) {
        deserializer cut(std::string_view(whole).substr(0, length));
        EXPECT_FALSE(cut.next()) << length;
        EXPECT_TRUE(cut.isBroken()) << length;
    }

    std::string otherLength = whole;
    // Last byte of the length, which spans bytes 10 to 14: it now says 5 while the value has 6
    // characters.
    otherLength[14] = 5;
    // Keeps key, type and length, then announces a huge list with nothing behind it.
    std::string hugeList = whole.substr(0, 15) + "\xdd\xff\xff\xff\xff";
    for (const std::string& bent : {otherLength, hugeList}) {
        deserializer in(bent);
        EXPECT_FALSE(in.next());
        EXPECT_TRUE(in.isBroken());
    }

    std::string otherKind = whole;
    otherKind[9] = 0x06; // a float
    otherKind[6] = 0x20;
    deserializer in(otherKind);
    EXPECT_THROW(in.next(), std::bad_cast);
}
