#include "core/encode/AnyJSON.h"
#include "core/xclient/Client.h"
#include "core/xclient/XEvent.h"
#include "core/xclient/XParams.h"
#include "core/xclient/XServerBackend.h"
#include "tests/support/Support.h"

using namespace core;

TEST(Records, UnitsAreMadeFromIdsAndMaps) {
  const std::pair<rt::Value, const char*> cases[] = {
      {{}, ""}, {0, ""}, {"", ""}, {5, "5"}, {"md42", "md42"}, {rt::map({{"id", 7}}), "7"}, {rt::map(), ""}};
  for (auto& [data, id] : cases) EXPECT_EQ(rt::make<Client>(data)->id(), id);
  auto unit = rt::make<BaseUnit>(5);
  unit->setData(rt::map({{"id", nullptr}}));
  EXPECT_EQ(unit->id(), "5");
}

TEST(Records, EventsShareTheDataOfTheirPacket) {
  auto packet = rt::make<XPacket>();
  packet->name = "full";
  packet->makeCompatibleErrorData();
  EXPECT_EQ(AnyJSON::encode(packet->data), R"({"fatal":false,"type":"full","descr":""})");
  auto event = rt::make<XEvent>(XEvent::CONNECTION_CLOSED, packet, XEvent::CLOSE_REASON_ERROR);
  rt::Ref<rt::Event> clone = event->clone();
  auto& copy = static_cast<XEvent&>(*clone);
  EXPECT_EQ(copy.data.map(), packet->data.get());
  EXPECT_EQ(copy.reason, XEvent::CLOSE_REASON_ERROR);
  EXPECT_EQ(copy.name(), "full");
}

TEST(Records, ParametersMergeOnlyWhatIsSet) {
  auto mine = rt::make<XParams>();
  mine->connectAuth = "secret";
  mine->connectExtra = rt::map({{"a", rt::map({{"x", 1}})}, {"b", 1}});
  mine->setRequestRecoverOnAuth(true);
  auto other = rt::make<XParams>();
  other->connectExtra = rt::map({{"a", rt::map({{"y", 2}})}, {"b", 2}});
  other->tracePacketLimit = 5;
  mine->merge(*other);
  EXPECT_EQ(mine->connectAuth, "secret");
  EXPECT_EQ(AnyJSON::encode(mine->connectExtra), R"({"a":{"x":1,"y":2},"b":2})");
  EXPECT_TRUE(mine->requestRecoverOnAuth());
  EXPECT_EQ(mine->tracePacketLimit, 1000);
  EXPECT_EQ(rt::make<XServerBackend>(rt::map({{"id", "b"}, {"host", "h"}, {"port", rt::list({1, 2})}}))->toString(),
            "b->h:[1, 2]");
}
