#include "core/application/Settings.h"
#include "core/social/base/ExtAPI.h"
#include "core/social/base/Privileges.h"
#include "core/social/base/Referrer.h"
#include "core/social/base/Users.h"
#include "core/social/payment/Payment.h"
#include "core/social/photo/Photos.h"
#include "core/social/sns/facebook/Facebook.h"
#include "core/social/sns/facebook/FacebookAPILoader.h"
#include "core/social/sns/facebook/FacebookNativeAPI.h"
#include "core/social/sns/myworld/MyWorldAPILoader.h"
#include "core/social/sns/odnoklassniki/OdnoklassnikiAPILoader.h"
#include "core/social/sns/vkontakte/IVkontakteExtAPI.h"
#include "core/social/sns/vkontakte/VkontakteAPILoader.h"
#include "core/social/viral/Viral.h"
#include "runtime/Json.h"
#include "runtime/picture/Picture.h"
#include "runtime/stage/Shape.h"
#include "tests/core/social/SocialTest.h"

using core::Settings;
using namespace social;

namespace {

constexpr const char* VK = "/social/sns/vkontakte/proxy";
constexpr const char* OK = "/ok/fb.do";
constexpr const char* MY = "/mw";
constexpr const char* GRAPH = "/v2.1/";

// The host stands for all four networks.
class NetworksTest : public SocialTest {
 protected:
  NetworksTest() {
    std::string address = "http://" + host.web.address();
    Settings::facebookGraph = address;
    Settings::odnoklassnikiAPI = address + "/ok";
    Settings::myWorldAPI = address + MY;
    Settings::myWorldMail = {{"bk", "bk.example"}, {"mailua", "mail.ua.example"}};
    serve("/v2.1/me/permissions", R"({"data":[{"permission":"user_friends","status":"granted"}]})");
    serve("/v2.1/me/apprequests", R"({"data":[]})");
  }
  ~NetworksTest() override {
    Settings::facebookGraph.clear();
    Settings::odnoklassnikiAPI.clear();
    Settings::myWorldAPI.clear();
    Settings::myWorldMail.clear();
  }

  void enter(const char* network, Info more = {}) {
    std::vector<std::pair<std::string_view, rt::Value>> all = {{"social.provider", network},
                                                               {"social.user.id", "77"},
                                                               {"social.app.id", "5"},
                                                               {"social.app.ckey", "PUB"},
                                                               {"social.app.url", "http://game/"},
                                                               {"social.sns_info.oauth_token", "TOKEN"},
                                                               {"social.sns_params.session_key", "SK"},
                                                               {"social.sns_params.session_secret_key", "SSK"}};
    all.insert(all.end(), more.begin(), more.end());
    auto info = startupInfo({{"social.AUTH", player.credential}});
    for (auto& [key, value] : all) info->set(key, value);
    init(info);
    if (!core::Platform::web()) account->answer();
    isReady = false;
    SNS::init([this] { isReady = true; });
    ASSERT_TRUE(loop.until([this] { return isReady; })) << network;
    ASSERT_TRUE(Social().is(network));
  }
  // One reply for each method of an interface that has one address for all.
  void answer(const char* path, std::map<std::string, std::string> replies) {
    serve(path, [this, path, replies] {
      auto reply = replies.find(sent(path).field("method"));
      return host::WebReply{.body = reply == replies.end() ? "{}" : reply->second};
    });
  }
  rt::Ref<UsersLoader> load(const rt::Ref<UsersLoader>& loader) {
    ears->heard.clear();
    ears->on(loader.get(), {rt::Event::COMPLETE, core::UniLoader::LOAD_FAILED});
    loader->start();
    EXPECT_TRUE(loop.until([this] { return !ears->heard.empty(); }));
    return loader;
  }
  std::string namesOf(const rt::Ref<UsersLoader>& loader) {
    std::string names;
    for (const rt::Value& user : load(loader)->users()) names += user.as<User>()->name() + ";";
    return names;
  }
  std::string outcomeOf(const rt::Ref<ViralRequest>& request) {
    return loop.until([&] { return request->result.has_value() || !ears->heard.empty(); }) && !ears->heard.empty()
               ? ears->heard.back()
               : "nothing";
  }
  rt::Ref<ViralRequest> post(std::vector<std::string> flow = {}) {
    ears->heard.clear();
    auto request = rt::make<ViralRequest>(std::move(flow));
    request->title = "I won";
    request->text = "a lot!";
    ears->on(request.get(), {Viral::REQUEST_SUCCESS, Viral::REQUEST_UNSUCCESS});
    return request;
  }
};

TEST_F(NetworksTest, GetReadyInTurnAndForgetTheFormerPlayer) {
  for (const char* network : {"Facebook", "Vkontakte", "Odnoklassniki", "MyWorld", "Facebook"}) {
    for (bool hasRefdata : {true, false}) {
      SCOPED_TRACE(network);
      std::string token = std::string("token-of-") + network + (hasRefdata ? "1" : "2");
      enter(network, {{hasRefdata ? "social.refdata" : "social.other", rt::map()},
                      {"social.sns_info.oauth_token", token},
                      {"social.sns_params.session_key", token}});
      if (Social().is("Facebook")) {
        EXPECT_EQ(sent("/v2.1/me/permissions").field("access_token"), token);
      }
      core::ApplicationInitializer::destroy();
      EXPECT_EQ(FacebookAPILoader::oAuthToken + VkontakteAPILoader::oAuthToken, "");
    }
  }
}

TEST_F(NetworksTest, LeaveSellingToTheStoreThatTheLoginNames) {
  for (const char* network : {"Facebook", "Vkontakte", "Odnoklassniki", "MyWorld"}) {
    enter(network, {{"social.payment.id", "IOS"}});
    EXPECT_FALSE(Social().payment) << network;
    core::ApplicationInitializer::destroy();
  }
}

TEST_F(NetworksTest, SignWhatTheySend) {
  enter("Odnoklassniki");
  serve(OK, "[]");
  auto call = [this](auto loader, const char* path, const char* method, const rt::Value& fields) {
    loader->callAPI(method, fields);
    size_t before = count(path);
    EXPECT_TRUE(loop.until([&] { return count(path) > before; }));
    return sent(path).field("sig");
  };
  EXPECT_EQ(call(rt::make<OdnoklassnikiAPILoader>(), OK, "friends.get", rt::map({{"gone", nullptr}})),
            "8ed082741d946397b26badb56ebda476");
  core::ApplicationInitializer::destroy();
  enter("Odnoklassniki", {{"social.sns_params.access_token", "T"}, {"social.sns_params.access_token_sig", "TSIG"}});
  EXPECT_EQ(call(rt::make<OdnoklassnikiAPILoader>(), OK, "friends.get", {}), "865fc47c7dac3a24df86b57c98957241");
  EXPECT_EQ(sent(OK).field("access_token"), "T");
  core::ApplicationInitializer::destroy();
  enter("MyWorld");
  serve(MY, "[]");
  EXPECT_EQ(call(rt::make<MyWorldAPILoader>(), MY, "users.getInfo", rt::map({{"uids", "5,7"}, {"gone", nullptr}})),
            "90eac4e478540bc5a74f9b947f461b4b");
}

TEST_F(NetworksTest, KnowFriendsAndProfiles) {
  enter("Vkontakte");
  int refusals = 2;
  serve(VK, [&] {
    const host::WebRequest& call = sent(VK);
    if (refusals-- > 0) return host::WebReply{.body = R"({"error":{"error_code":6,"error_msg":"slower"}})"};
    if (call.field("method") == "friends.getAppUsers") return host::WebReply{.body = R"({"response":[5,7]})"};
    return host::WebReply{.body = R"({"response":[{"uid":5,"first_name":"Ann","sex":1,"bdate":"7.4.1990"},)"
                                  R"({"uid":7,"first_name":"Bob","last_name":"Lee"}]})"};
  });
  rt::Ref<UsersLoader> friends = Social().users->getAppFriends(true);
  ears->on(friends.get(), {rt::Event::COMPLETE});
  friends->start();
  ASSERT_TRUE(loop.until([&] {
    loop.advance(100);
    return !ears->heard.empty();
  }));
  ASSERT_EQ(friends->users().size(), 2u);
  EXPECT_EQ(friends->users()[0].as<User>()->birthday, 19900407);
  EXPECT_EQ(friends->users()[1].as<User>()->name(), "Bob Lee");
  EXPECT_EQ(count(VK), 4u);
  EXPECT_EQ(sent(VK).field("v") + sent(VK).field("user_ids") + sent(VK).field("AUTH"), "5.605,7" + player.credential);
  core::ApplicationInitializer::destroy();

  enter("Odnoklassniki");
  answer(OK, {{"friends.get", R"({"uids":["1","2"]})"},
              {"users.getInfo", R"([{"uid":"1","name":"Ann","gender":"female"},{"uid":"2","name":"Bob"}])"},
              {"users.getInvitableFriends", R"({"users":[{"uid":"3","selectable":true},{"uid":"4"}]})"}});
  EXPECT_EQ(namesOf(Social().users->getFriends(true)), "Ann;Bob;");
  EXPECT_EQ(load(Social().users->getInvitableFriends())->ids(), std::vector<std::string>{"3"});
  answer(OK, {{"friends.getAppUsers", R"({"uids":["5"]})"}, {"users.getInfo", "[]"}});
  EXPECT_EQ(namesOf(Social().users->getAppFriends(true)), "");  // his page is gone
  core::ApplicationInitializer::destroy();

  enter("MyWorld");
  serve(MY, [this] {
    auto page = rt::list();
    size_t size = sent(MY).field("offset").empty() ? 985 : 10;
    for (size_t i = 0; i < size; ++i) page->items.emplace_back("f" + std::to_string(i));
    return host::json(page);
  });
  EXPECT_EQ(load(Social().users->getFriends())->ids().size(), 995u);
  EXPECT_EQ(sent(MY).field("offset"), "1000");
  rt::Ref<User> jo = Social().users->constructUser(rt::map({{"uid", 1}, {"nick", "Jo"}, {"link", "http://my/bk/jo/"}}));
  EXPECT_EQ(jo->email, "jo@bk.example");
  EXPECT_TRUE(jo->profileURL().ends_with("/bk/jo/"));
  jo->email = "jo";
  EXPECT_EQ(Social().users->profileURL(*jo), "");
  core::ApplicationInitializer::destroy();

  enter("Facebook");
  serve(GRAPH,
        R"([{"body":"{\"data\":[{\"id\":\"x1\",\"name\":\"Cy\",\"picture\":{\"data\":{\"url\":\"http://p\"}}}]}"},)"
        R"({"body":"{\"data\":[{\"id\":\"1\",\"name\":\"Di\",\"gender\":\"male\",\"birthday\":\"07/04/1990\"}]}"}])");
  rt::Ref<UsersLoader> all = load(Social().users->getFriends(true));
  ASSERT_EQ(all->users().size(), 2u);
  EXPECT_EQ(all->users()[0].as<User>()->photo(), "http://p");
  EXPECT_EQ(all->users()[1].as<User>()->sex(), User::SEX_MALE);
  EXPECT_EQ(all->users()[1].as<User>()->birthday, 19900704);
  rt::Value batch = rt::readJson(sent(GRAPH).field("batch")).value;
  EXPECT_EQ(batch.at(1)["relative_url"].toText(), "/me/friends?fields=id%2Cname%2Cgender%2Cbirthday&limit=9999");
  EXPECT_EQ(Social().users->constructUser(rt::map({{"id", 1}, {"birthday", "1990"}}))->birthday, 19900000);

  // The network gave up on a part of the answer. The next one who asks gets the rest.
  serve(GRAPH, R"([null,{"body":"{\"data\":[{\"id\":\"1\"}]}"}])");
  for (size_t calls = count(GRAPH); calls < 3; ++calls) {
    EXPECT_EQ(load(Social().users->getFriends(false, 5))->ids(), std::vector<std::string>{"1"});
    EXPECT_EQ(count(GRAPH), calls + 1);
  }
}

// On a device the dialogs of three networks can't open. Whoever wants one hears so at once, and may try again.
TEST_F(NetworksTest, NobodyWaitsForADialogThatCannotOpen) {
  serve("/social/payment/request", R"({"payment_id":3})");
  for (const char* network : {"Vkontakte", "Odnoklassniki", "MyWorld"}) {
    SCOPED_TRACE(network);
    enter(network);
    for (int attempt = 0; attempt < 2; ++attempt) {
      rt::Ref<ViralRequest> invitation = post();
      Social().viral->invite(invitation);
      EXPECT_EQ(outcomeOf(invitation), Viral::REQUEST_UNSUCCESS);
      EXPECT_TRUE(invitation->result && invitation->result->error);
      ears->heard.clear();
      ears->on(Social().payment.get(), {PaymentEvent::FAILED_PURCHASE});
      Social().payment->buy(rt::make<PaymentItem>());
      EXPECT_EQ(ears->heard.size(), 1u);
    }
    EXPECT_EQ(count("/social/payment/request"), 0u);
    core::ApplicationInitializer::destroy();
  }
  for (const char* network : {"Facebook", "Vkontakte"}) {
    enter(network);
    ears->heard.clear();
    ears->on(&Social(), {Privileges::DIALOG_CLOSED});
    Social().privileges->showBox({Privileges::FRIENDS});
    EXPECT_EQ(ears->heard.size(), 1u) << network;
    core::ApplicationInitializer::destroy();
  }
}

TEST_F(NetworksTest, PostOnTheWallsOfVkontakte) {
  enter("Vkontakte");
  answer(VK, {{"wall.post", R"({"response":{"post_id":9}})"}});
  rt::Ref<ViralRequest> request = post();
  request->addLink("Join!!!");
  EXPECT_TRUE(Social().viral->publish(request));
  EXPECT_EQ(outcomeOf(request), Viral::REQUEST_SUCCESS);
  EXPECT_EQ(sent(VK).field("owner_id"), "77");
  EXPECT_TRUE(sent(VK).field("message").starts_with("I won\na lot! Join:\nhttp://game/#"));

  answer(VK, {{"wall.post", R"({"error":{"error_code":10007,"error_msg":"no"}})"}});
  request = post();
  ears->on(request.get(), {Viral::REQUEST_CLOSED});
  Social().viral->publish(request);
  EXPECT_TRUE(loop.until([this] { return ears->count(Viral::REQUEST_CLOSED) == 1; }));
}

TEST_F(NetworksTest, AFriendIsAskedInFacebooksDialog) {
  struct Module : rt::Object, IFacebookSDK {
    void ui(const rt::Value& params, const Answer& callback) override {
      shown = params;
      callback(answer);
    }
    void logPurchase(double, const std::string&) override {}
    void showGameRequestDialog(const GameRequest& request, const Answer& callback) override {
      asked = request;
      callback(rt::map({{"request", "r1"}, {"to", rt::list({"8"})}}));
    }
    GameRequest asked;
    rt::Value shown;
    rt::Value answer = rt::map({{"post_id", "p1"}});
  };
  auto module = rt::make<Module>();
  account->module = module;
  enter("Facebook");
  EXPECT_TRUE(Social().privileges->friends());
  rt::Ref<ViralRequest> request = post();
  request->setTargetUserID("8");
  Social().viral->invite(request);
  EXPECT_EQ(outcomeOf(request), Viral::REQUEST_SUCCESS);
  EXPECT_EQ(module->asked.to + module->asked.filters + module->asked.message, "8app_non_usersI won a lot!");
  EXPECT_EQ(request->result->uids, std::vector<std::string>{"8"});

  request = post();
  Social().viral->publish(request);
  EXPECT_EQ(outcomeOf(request), Viral::REQUEST_SUCCESS);
  EXPECT_EQ(module->shown["method"].toText() + module->shown["caption"].toText(), "feed ");
  EXPECT_EQ(request->result->postID, "p1");
  EXPECT_FALSE(module->shown.map()->has("to"));

  module->answer = rt::map();  // so the module tells that he closed the dialog
  serve("/social/payment/request", R"({"payment_id":3})");
  ears->on(Social().payment.get(), {PaymentEvent::CANCEL_PURCHASE, PaymentEvent::FAILED_PURCHASE});
  ears->heard.clear();
  Social().payment->buy(rt::make<PaymentItem>());
  EXPECT_TRUE(loop.until([this] { return !ears->heard.empty(); }));
  EXPECT_EQ(ears->heard, std::vector<std::string>{PaymentEvent::CANCEL_PURCHASE});
  EXPECT_EQ(module->shown["request_id"].toInt(), 3);

  serve(GRAPH, "{}");
  Social().viral->deleteFriendRequests({"a", "b"});
  EXPECT_EQ(count(GRAPH, 1), 1u);
  EXPECT_EQ(sent(GRAPH).field("ids") + sent(GRAPH).field("method"), "a,bdelete");
}

TEST_F(NetworksTest, FacebookRefusesGraphsThatAreTooOld) {
  struct Case {
    const char* version;
    bool isFine;
  };
  for (Case graph : {Case{"v10.0", true}, Case{"v2.0", true}, Case{"v1.9", false}}) {
    init(startupInfo({{"social.provider", "Facebook"}, {"social.sns_info.api_version", graph.version}}));
    if (graph.isFine) {
      EXPECT_NO_THROW(SNS::init([] {})) << graph.version;
    } else {
      EXPECT_THROW(SNS::init([] {}), std::runtime_error) << graph.version;
    }
    core::ApplicationInitializer::destroy();
  }
  Facebook::VERSION = "v2.1";
}

TEST_F(NetworksTest, TheBankHearsWhenTheCurrencyIsMissing) {
  enter("Facebook");
  serve("/v2.1/me", R"({"error":{"message":"no"}})");
  ears->on(Social().payment.get(), {Payment::INFO_LOADED, Payment::INFO_LOAD_FAILED});
  Social().payment->loadInfo();
  ASSERT_TRUE(loop.until([this] { return ears->count(Payment::INFO_LOAD_FAILED) == 1; }));
  serve("/v2.1/me", R"({"currency":{"user_currency":"EUR","usd_exchange":0.9}})");
  serve("/social/payment/info", R"({"products":{}})");
  Social().payment->loadInfo();
  ASSERT_TRUE(loop.until([this] { return ears->count(Payment::INFO_LOADED) == 1; }));
  EXPECT_EQ(Social().payment->localCurrency()->id, "EUR");
}

// The album is missing, is made, and gets the picture. The caller hears of the end alone.
TEST_F(NetworksTest, SavesAScreenshotOnVkontakte) {
  enter("Vkontakte");
  constexpr const char* UPLOAD = "/social/sns/vkontakte/proxy_upload";
  answer(VK, {{"photos.getAlbums", R"({"response":{"items":[{"id":1,"title":"Cats"}]}})"},
              {"photos.createAlbum", R"({"response":{"id":2,"title":"Poker"}})"},
              {"photos.getUploadServer", R"({"response":{"upload_url":"http://up"}})"},
              {"photos.save", R"({"response":[{"id":3,"photo_75":"s","photo_604":"m","photo_1280":"b"}]})"}});
  serve(UPLOAD, R"({"aid":2,"server":4,"photos_list":"x","hash":"h"})");
  auto album = rt::make<PhotoAlbum>(rt::map({{"name", "Poker"}}));
  auto table = rt::make<rt::Shape>();
  table->rectangle({10, 10, 20.2, 10.5}, 0xFF00FF00);
  EXPECT_FALSE(Social().photos->saveScreenshot(album, table.get(), {.bounds = rt::Rectangle{100, 0, 5, 5}}));
  rt::Ref<APILoader> saving = Social().photos->saveScreenshot(album, table.get(), {.name = "Aces"});
  ears->on(saving.get(), {rt::Event::COMPLETE, core::UniLoader::LOAD_FAILED});
  saving->start();
  ASSERT_TRUE(loop.until([this] { return !ears->heard.empty(); }));
  EXPECT_EQ(ears->heard, std::vector<std::string>{rt::Event::COMPLETE});
  EXPECT_EQ(dynamic_cast<IPhotoLoader&>(*saving).photo()->photoBig, "b");
  EXPECT_EQ(sent(VK).field("caption") + sent(VK).field("album_id"), "Aces2");
  EXPECT_EQ(sent(UPLOAD).field("url"), "http://up");

  serve(UPLOAD, R"({"aid":2})");
  size_t calls = count(VK);
  ears->heard.clear();
  saving = Social().photos->saveScreenshot(album, table.get());
  ears->on(saving.get(), {rt::Event::COMPLETE, core::UniLoader::LOAD_FAILED});
  saving->start();
  ASSERT_TRUE(loop.until([this] { return !ears->heard.empty(); }));
  EXPECT_EQ(ears->heard, std::vector<std::string>{core::UniLoader::LOAD_FAILED});
  EXPECT_EQ(count(VK), calls + 3);

  // Albums that the network doesn't list may be there, so none is made.
  answer(VK, {{"photos.getAlbums", R"({"error":{"error_code":10}})"}});
  ears->heard.clear();
  saving = Social().photos->saveScreenshot(album, table.get());
  ears->on(saving.get(), {rt::Event::COMPLETE, core::UniLoader::LOAD_FAILED});
  saving->start();
  ASSERT_TRUE(loop.until([this] { return !ears->heard.empty(); }));
  EXPECT_EQ(ears->heard, std::vector<std::string>{core::UniLoader::LOAD_FAILED});
  EXPECT_EQ(count(VK), calls + 4);
}

// ---- In the page of a network its dialogs open, and the page tells how they end.

class NetworkPagesTest : public NetworksTest {
 protected:
  NetworkPagesTest() { core::Platform::setRuntime({.kind = "PlugIn"}); }
  ~NetworkPagesTest() override {
    core::ApplicationInitializer::destroy();
    core::Platform::setRuntime(device);
  }

  void tell(const char* event, const char* data) { (*page.functions["jsapiEvent"])({event, rt::readJson(data).value}); }

  const core::Platform::Runtime device = core::Platform::runtime();
  Page page;
};

TEST_F(NetworkPagesTest, TellWhatBecomesOfPosts) {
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
  loop.advance(699);
  EXPECT_EQ(page.code, "");
  loop.advance(1);
  EXPECT_NE(page.code, "");
}

TEST_F(NetworkPagesTest, TellWhatBecomesOfPurchases) {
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

}  // namespace
