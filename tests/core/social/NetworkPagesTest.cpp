#include "tests/core/social/NetworkPagesTest.h"

#include "core/social/base/Privileges.h"
#include "core/social/payment/Payment.h"
#include "core/social/sns/vkontakte/IVkontakteExtAPI.h"

using namespace social;

namespace {

TEST_F(NetworkPagesTest, ReportTheResultsOfPosts) {
  struct Case {
    const char* network;
    const char* channel;
    const char* function;
    const char* event;
    const char* data;
    const char* outcome;
    std::vector<std::string> reached = {};
  };
  const Case cases[] = {
      {"Vkontakte", "friendRequest", "VK.callMethod", "onRequestSuccess", "1", Viral::REQUEST_SUCCESS, {"8"}},
      {"Vkontakte", "friendRequest", "VK.callMethod", "onRequestCancel", "1", Viral::REQUEST_CLOSED},
      {"Vkontakte", "friendRequest", "VK.callMethod", "onRequestFail", "1", Viral::REQUEST_FAILED},
      {"Odnoklassniki",
       "friendRequest",
       "UI.showNotification",
       "showNotification",
       R"({"result":"ok","data":"8,9"})",
       Viral::REQUEST_SUCCESS,
       {"8", "9"}},
      {"Odnoklassniki", "invite", "UI.showInvite", "showInvite", R"({"result":"ok","data":"null"})",
       Viral::REQUEST_SUCCESS},
      {"Odnoklassniki", "stream", "UI.postMediatopic", "postMediatopic", R"({"result":"cancel"})",
       Viral::REQUEST_CLOSED},
      {"MyWorld", "stream", "stream.post", "common.streamPublish", R"({"status":"authError"})",
       Viral::REQUEST_AUTH_ERROR},
      {"MyWorld", "wall", "guestbook.post", "common.guestbookPublish", R"({"status":"new"})", Viral::REQUEST_FAILED},
      {"MyWorld",
       "friendRequest",
       "friends.request",
       "app.friendsRequest",
       R"({"status":"closed","data":["8"]})",
       Viral::REQUEST_SUCCESS,
       {"8"}},
      {"MyWorld", "invite", "friends.invite", "app.friendsInvitation", R"({"status":"closed","data":[],"all":true})",
       Viral::REQUEST_SUCCESS},
      {"MyWorld", "invite", "friends.invite", "app.friendsInvitation", R"({"status":"closed","data":[]})",
       Viral::REQUEST_CLOSED},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(std::string(one.network) + " " + one.event + " " + one.data);
    if (!Social().is(one.network)) {
      core::ApplicationInitializer::destroy();
      enter(one.network);
      Social().viral->setFriendCheckFunction([](const std::string& id) { return id == "8"; });
    }
    rt::Ref<ViralRequest> request = post({one.channel});
    if (one.channel == std::string_view(Viral::FRIEND_REQUEST)) request->setTargetUserID("8");
    ears->on(request.get(), {Viral::REQUEST_CLOSED, Viral::REQUEST_FAILED, Viral::REQUEST_AUTH_ERROR});
    one.channel == std::string_view(Viral::INVITE) ? Social().viral->invite(request)
                                                   : void(Social().viral->publish(request));
    EXPECT_EQ(request->type, one.channel);
    EXPECT_NE(page.code.find(one.function), std::string::npos) << page.code;
    EXPECT_TRUE(ears->heard.empty());
    tell(one.event, one.data);
    ASSERT_FALSE(ears->heard.empty());
    EXPECT_EQ(ears->heard.front(), one.outcome);
    EXPECT_EQ(request->result ? request->result->uids : std::vector<std::string>(), one.reached);
  }
}

TEST_F(NetworkPagesTest, OdnoklassnikiNeedsAMomentBetweenTwoDialogs) {
  enter("Odnoklassniki");
  Social().viral->setFriendCheckFunction([](const std::string&) { return true; });
  auto ask = [this] {
    page.code.clear();
    rt::Ref<ViralRequest> request = post({Viral::FRIEND_REQUEST});
    request->setTargetUserID("8");
    Social().viral->publish(request);
  };
  ask();
  EXPECT_NE(page.code, "");
  tell("showNotification", R"({"result":"ok"})");
  loop.advance(300);
  ask();
  loop.advance(300);
  ask();  // again, before the first was shown
  loop.advance(399);
  EXPECT_EQ(page.code, "");
  loop.advance(1);
  EXPECT_NE(page.code, "");
}

TEST_F(NetworkPagesTest, ReportTheResultsOfPurchases) {
  struct Case {
    const char* network;
    const char* function;
    const char* event;
    const char* data;
    const char* outcome;
  };
  constexpr Case CASES[] = {
      {"Vkontakte", "VK.callMethod", "onOrderSuccess", "5", PaymentEvent::PROCESS_PURCHASE},
      {"Vkontakte", "VK.callMethod", "onOrderCancel", "", PaymentEvent::CANCEL_PURCHASE},
      {"Vkontakte", "VK.callMethod", "onOrderFail", "3", PaymentEvent::FAILED_PURCHASE},
      {"Odnoklassniki", "UI.showPayment", "showPayment", R"({"result":"ok"})", PaymentEvent::PROCESS_PURCHASE},
      {"Odnoklassniki", "UI.showPayment", "showPayment", R"({"result":"cancel"})", PaymentEvent::CANCEL_PURCHASE},
      {"Odnoklassniki", "UI.showPayment", "showPayment", R"({"result":"no"})", PaymentEvent::FAILED_PURCHASE},
      {"MyWorld", "payments.showDialog", "app.incomingPayment", R"({"status":"success"})",
       PaymentEvent::PROCESS_PURCHASE},
      {"MyWorld", "payments.showDialog", "app.incomingPayment", "null", PaymentEvent::FAILED_PURCHASE},
  };
  serve("/social/payment/request", R"({"payment_id":3})");
  for (const Case& one : CASES) {
    SCOPED_TRACE(std::string(one.network) + " " + one.event + " " + one.data);
    if (!Social().is(one.network)) {
      core::ApplicationInitializer::destroy();
      enter(one.network);
      ears->on(Social().payment.get(),
               {PaymentEvent::PROCESS_PURCHASE, PaymentEvent::CANCEL_PURCHASE, PaymentEvent::FAILED_PURCHASE});
    }
    ears->heard.clear();
    page.code.clear();
    Social().payment->buy(rt::make<PaymentItem>());
    ASSERT_TRUE(loop.until([&] { return page.code.find(one.function) != std::string::npos; }));
    EXPECT_TRUE(ears->heard.empty());
    tell(one.event, one.data);
    EXPECT_EQ(ears->heard, std::vector<std::string>{one.outcome});
  }
}

TEST_F(NetworkPagesTest, VkontakteAsksForPermissions) {
  struct Listener : rt::EventDispatcher {
    void onChange(core::AnyEvent& event) { changes = event.data; }
    rt::Value changes;
  };
  enter("Vkontakte", {{"social.sns_params.api_settings", "513"}});
  const Privileges& granted = *Social().privileges;
  EXPECT_TRUE(granted.notifications() && granted.wall() && !granted.friends());
  Social().privileges->showBox({Privileges::WALL, Privileges::FRIENDS, "flying"});
  EXPECT_EQ(page.given[0].at(1).toInt(), 514);
  auto listener = rt::make<Listener>();
  Social().listen(Privileges::CHANGED, listener.get(), &Listener::onChange);
  tell(IVkontakteExtAPI::SETTINGS_CHANGED, "515");
  EXPECT_EQ(rt::writeJson(listener->changes), R"({"friends":true})");
  EXPECT_TRUE(granted.friends());
}

TEST_F(NetworkPagesTest, VkontaktesPageCallsItsInterface) {
  enter("Vkontakte");
  rt::Ref<UsersLoader> profiles = Social().users->getUsers({"5"});
  profiles->start();
  EXPECT_TRUE(page.called.starts_with(R"(VK.api("users.get",{"user_ids":"5",)")) << page.called;
  page.answer(rt::readJson(R"({"response":[{"id":5,"first_name":"Ann"}]})").value);
  ASSERT_EQ(profiles->users().size(), 1u);
  EXPECT_EQ(profiles->users()[0].as<User>()->name(), "Ann");
}

}  // namespace
