#include "core/social/sns/testsns/TestSns.h"

#include "core/social/base/Privileges.h"
#include "core/social/base/Referrer.h"
#include "core/social/sns/fotostrana/FotoStranaPayment.h"
#include "core/social/sns/testsns/TestSnsUsers.h"
#include "core/social/viral/Viral.h"

namespace social {

void TestSns::assemble() {
  SNS::assemble();
  referrer = rt::make<Referrer>();
  privileges = rt::make<Privileges>();
  users = rt::make<TestSnsUsers>();
  viral = rt::make<Viral>();
  if (!hasShop) payment = rt::make<FotoStranaPayment>();
  async->done(INIT_ASYNC_SOCIAL);
}

void TestSns::start(const rt::Value&) {
  event(SYS_STARTED, rt::map());
  event(STARTED, rt::map({{"backend", rt::map({{"port", rt::list({1})}, {"host", "testHost"}})}}));
}

}  // namespace social
