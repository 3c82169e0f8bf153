#include "framework/core/java/ShellCall.h"

#include <gtest/gtest.h>

#include "tests/support/JavaShell.h"

TEST(ShellCall, TextsKeepEveryCharacterBothWays)
{
    JavaShell::start();
    JNIEnv* env = GX_android_get_current_JNIEnv();
    const std::string texts[] = {"", "plain", "ゆうき", "ü", "🐸 frog", std::string("nul\0 inside", 11)};
    for (const std::string& text : texts) {
        jstring java = toJava(env, text);
        EXPECT_EQ(fromJava(env, java), text);
    }
    EXPECT_EQ(env->GetStringLength(toJava(env, "🐸")), 2);
    EXPECT_EQ(fromJava(env, nullptr), "");
}

TEST(ShellCall, BrokenTextsArriveWithMarksInPlaceOfTheBrokenBytes)
{
    JavaShell::start();
    JNIEnv* env = GX_android_get_current_JNIEnv();
    EXPECT_EQ(fromJava(env, toJava(env, "a\xff"
                                        "b")),
              "a\xef\xbf\xbd"
              "b");
    EXPECT_EQ(fromJava(env, toJava(env, "cut \xe3\x81")).substr(0, 4), "cut ");
    const jchar halves[] = {0xd83d, 'a', 0xdc38, 0xd83d}; // of a frog
    EXPECT_EQ(fromJava(env, env->NewString(halves, 4)), "\xef\xbf\xbd"
                                                        "a\xef\xbf\xbd\xef\xbf\xbd");
}

TEST(ShellCall, MissingClassesAndMethodsAnswerNothing)
{
    JavaShell::start();
    EXPECT_EQ(askShell<int>("GXJNIHelper", "getAudioSampleRate", "()I"), 44100);
    EXPECT_EQ(askShell<int>("GXJNIHelper", "getNothing", "()I"), std::nullopt);
    EXPECT_EQ(askShell<int>("NoSuchClass", "getAudioSampleRate", "()I"), std::nullopt);
    EXPECT_FALSE(callShell("IndependenceCrasher", "crash", "(Ljava/lang/String;)V", "on purpose"));
    EXPECT_TRUE(callShell("GXJNIHelper", "vibrate", "(II)V", 1, 2)) << "the next call works as ever";
}
