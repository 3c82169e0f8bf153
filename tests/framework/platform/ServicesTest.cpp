/*
 * Drives the platform services against a desktop shell that stands in for the Java side. A test
 * sets the shell's answer, calls the service, lets runPosted deliver the reply on this thread, and
 * compares what the listener heard or what the shell recorded. Listeners are local objects while
 * the services outlive the tests, so several tests unregister theirs at the end.
 */
#include "framework/platform/GXNotificationManager.h"
#include "framework/platform/GXPermission.h"
#include "framework/platform/GXTwitter.h"
#include "framework/platform/GeoLocationManager.h"
#include "framework/platform/PlayGameService.h"

#include "framework/core/java/ShellCall.h"

#include <gtest/gtest.h>

#include "tests/support/JavaShell.h"

namespace {

class Services : public testing::Test {
protected:
    // The shell is shared, so what earlier tests left in its record is dropped first.
    void SetUp() override { shell.takeRecord(); }
    JavaShell& shell = JavaShell::start();
    std::string heard;
};

} // namespace

TEST_F(Services, NotificationsArePlannedAndCancelledByKey)
{
    auto& manager = Notification::GXNotificationManager::getInstance();
    manager.registLocalNotification(1768000000, "LocalNotification", "スタミナが全回復しました");
    manager.cancelLocalNotification("LocalNotification");
    EXPECT_EQ(shell.takeRecord(), "notification: LocalNotification at 1768000000 スタミナが全回復しました\n"
                                  "notification: no LocalNotification\n");
    manager.setAndroidAutoInitEnabled(false);
    EXPECT_FALSE(manager.isAndroidAutoInitEnabled());
}

TEST_F(Services, OneLocalNotificationIsHeardForEachCallback)
{
    auto& manager = Notification::GXNotificationManager::getInstance();
    // The callback is used up by the first notification. To hear another, it must be set again.
    manager.setCallbackForReceiveLocalNotification(
        [&](const std::string& key, const std::string& message) { heard += key + "=" + message + ";"; });
    for (const char* message : {"first", "second"}) {
        callShell("Notification/GXNotificationManagerHelper", "receive",
                  "(Ljava/lang/String;Ljava/lang/String;)V", "key", message);
        shell.runPosted();
    }
    EXPECT_EQ(heard, "key=first;");
}

TEST_F(Services, RegistrationAnswersWithATokenOrAnError)
{
    auto& manager = Notification::GXNotificationManager::getInstance();
    const auto regist = [&] {
        // One of the two callbacks answers a registration: the token when the shell has no
        // complaint, otherwise the error with the shell's text.
        manager.registRemoteNotification([&](const std::string& token) { heard += "token " + token + ";"; },
                                         [&](const std::string& error) { heard += "error " + error + ";"; });
        shell.runPosted();
    };
    regist();
    shell.setAnswer("notification", "refused");
    regist();
    // The answer is put back because the shell goes on to serve other tests.
    shell.setAnswer("notification", "");
    EXPECT_EQ(heard, "token desktop;error refused;");
}

TEST_F(Services, SignInGoesThroughProgressToItsResult)
{
    using namespace gorvanBase::PlayGameService;
    struct Listener : GXPlayGameServiceListener {
        std::vector<int> results;
        void didSignIn(SignInResult result) override { results.push_back(result); }
    } listener;
    registerListener(&listener);
    StartSignIn();
    // Starting just opens the progress. The result, and with it the signed-in state, comes with
    // the posted call.
    EXPECT_TRUE(IsInProgress());
    EXPECT_FALSE(IsSignedIn());
    shell.runPosted();
    EXPECT_TRUE(IsSignedIn());
    // Signing out takes effect at once and reports no result, so the listener ends with two
    // entries for two sign-ins.
    StartSignOut();
    EXPECT_FALSE(IsSignedIn());

    shell.setAnswer("sign-in", "no");
    StartSignIn();
    shell.runPosted();
    EXPECT_FALSE(IsSignedIn() || IsInProgress());
    EXPECT_EQ(listener.results, (std::vector<int>{kSignedIn, kSignInCancelled}));
    // The listener dies with this test, so the service must let go of it.
    registerListener(nullptr);
}

TEST_F(Services, LocationsComeWithTheOneBefore)
{
    using namespace gorvanBase::Device::Location;
    struct Listener : LocationListener {
        std::string heard;
        void locationEvent(LocationEvent event, const tagLOCATION_INFO_T* now,
                           const tagLOCATION_INFO_T* before) override
        {
            if (event == LocationEvent::Unavailable) heard += "lost;";
            if (event == LocationEvent::StatusChanged) heard += "changed;";
            // A location comes with both pointers set. Before the first one the earlier location
            // reads as 0, hence 0>1.
            if (now) heard += std::to_string(before->third) + ">" + std::to_string(now->third) + ";";
        }
    } listener;
    constexpr char kShell[] = "GXGeoLocationHeloper";
    // Brings the manager to its state before initialize, whatever ran earlier, so that the refusal
    // of start can be checked.
    GeoLocationManager::dispose();
    EXPECT_TRUE(GX_isFailure(GeoLocationManager::start()));
    EXPECT_EQ(GeoLocationManager::initialize(), GX_OK);
    GeoLocationManager::setListener(&listener);
    // Initialized isn't enough: there is no status until the shell has said whether locations are
    // usable.
    EXPECT_TRUE(GX_isFailure(GeoLocationManager::getStatus()));
    callShell(kShell, "setUsable", "(Z)V", true);
    EXPECT_EQ(GeoLocationManager::getStatus(), GeoLocationManager::kAllUsable);
    shell.setAnswer("gps", "no");
    EXPECT_EQ(GeoLocationManager::getStatus(), GeoLocationManager::kSomeUsable);
    // One source without service doesn't keep the manager from starting.
    EXPECT_EQ(GeoLocationManager::start(), GX_OK);

    jmethodID move = nullptr;
    JNIEnv* env = GX_android_get_current_JNIEnv();
    jclass location = env->FindClass("jp/co/corvex/gorvan/lib/GXGeoLocationHeloper");
    move = env->GetStaticMethodID(location, "moveTo", "(DDI)V");
    // The arguments are variadic and not checked by the compiler, so they must match (DDI)V: two
    // doubles and an int. The int arrives as third.
    env->CallStaticVoidMethod(location, move, 35.6, 139.7, 1);
    env->CallStaticVoidMethod(location, move, 35.7, 139.8, 2);
    callShell(kShell, "setUsable", "(Z)V", false);
    // The moves 1 and 2 give 0>1 and 1>2. Switching off reports the loss before the changed
    // status.
    EXPECT_EQ(listener.heard, "changed;changed;0>1;1>2;lost;changed;");
    GeoLocationManager::dispose();
}

TEST_F(Services, PermissionsAreGrantedOrNot)
{
    namespace GXPermission = gorvanBase::Device::GXPermission;
    struct Listener : GXPermission::Listener {
        std::string heard;
        void didCheckPermission(int result) override { heard += "checked " + std::to_string(result) + ";"; }
        void shouldExplainPermission(bool explain) override
        {
            heard += explain ? "explain;" : "don't explain;";
        }
        void didRequestPermission(bool granted) override { heard += granted ? "granted;" : "refused;"; }
    } listener;
    GXPermission::setListener(&listener);
    // Three questions share one runPosted and are answered in the order asked. An explanation is
    // due just when the permission is refused.
    for (const char* answer : {"yes", "no"}) {
        shell.setAnswer("permission", answer);
        GXPermission::checkPermission(1);
        GXPermission::shouldShowRequestPermissionRationale(1);
        GXPermission::requestPermission(1);
        shell.runPosted();
    }
    EXPECT_EQ(listener.heard, "checked 1;don't explain;granted;checked 0;explain;refused;");
    GXPermission::setListener(nullptr);
}

TEST_F(Services, MessagesToFollowersNeedATextAndReportTheirEnd)
{
    using namespace gorvanBase::Social::Twitter;
    struct Listener : GXTwitterListener {
        int sent = 0;
        std::vector<bool> mustSignIn;
        void updatedStatus(int, int) override { ++sent; }
        void failed(const Problem& problem) override { mustSignIn.push_back(problem.isAuthorizationError); }
    } listener;
    // Both calls must fail before initialize. The dispose at the end restores that state, so the
    // test can be repeated in one process.
    EXPECT_EQ(GXTwitter::statusUpdate("too early"), GX_FAILED);
    EXPECT_EQ(GXTwitter::statusUpdateWithMedia("too early", "picture"), GX_FAILED);
    EXPECT_EQ(GXTwitter::initialize(), GX_OK);
    GXTwitter::setListener(&listener);
    EXPECT_FALSE(GXTwitter::isAvailable());
    // Initialize alone doesn't make the service available; it needs a token too.
    GXTwitter::setAccessToken("token", "secret");
    EXPECT_TRUE(GXTwitter::isAvailable());
    EXPECT_EQ(GXTwitter::statusUpdate(""), GX_FAILED);
    EXPECT_EQ(GXTwitter::statusUpdateWithMedia("text", ""), GX_FAILED);
    EXPECT_EQ(GXTwitter::statusUpdate("勝った！"), GX_OK);
    // The calls with an empty text or picture never reached the shell, so the record holds a
    // single message.
    EXPECT_EQ(shell.takeRecord(), "tweet: 勝った！\n");
    // GX_OK meant that the message was accepted. Whether it was sent is told to the listener here.
    shell.runPosted();
    // The text of the problem decides: the authentication challenge asks for a new sign-in, a
    // missing network doesn't.
    for (const char* problem : {"Received authentication challenge", "no network"}) {
        shell.setAnswer("tweet", problem);
        GXTwitter::statusUpdate("text");
        shell.runPosted();
    }
    shell.setAnswer("tweet", "");
    EXPECT_EQ(listener.sent, 1);
    EXPECT_EQ(listener.mustSignIn, (std::vector<bool>{true, false}));
    GXTwitter::dispose();
}
