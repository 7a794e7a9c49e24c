#include "tests/host_aside/Order.h"

#include <unistd.h>

#include <cstdlib>
#include <random>

#include "host/Host.h"
#include "host/Offers.h"
#include "host/Tuning.h"
#include "runtime/files/File.h"

namespace {

std::optional<host::WebReply> refuse(std::minstd_rand& chance) {
  switch (chance() / 7 % 4) {
    case 0:
      return host::WebReply{.status = 503};
    case 1:
      return host::json(host::WebHost::refusal("internal"));
    default:
      return {};
  }
}

bool obey(const Order& order, host::Host& host, std::minstd_rand& chance) {
  rt::Loop& loop = rt::Loop::get();
  constexpr int TURNS = 10;
  int turns = 0;
  switch (order.what) {
    case Order::Turn:
      while (turns < TURNS && loop.turn()) ++turns;
      break;
    case Order::Advance:
      loop.advance(order.milliseconds);
      break;
    case Order::DropAll:
      host.game.dropAll();
      break;
    case Order::Silence:
      host.game.isSilent = true;
      break;
    case Order::Refuse:
      host.web.onRequest = [&chance](const host::WebRequest&) { return refuse(chance); };
      break;
    case Order::Behave:
      host.game.isSilent = false;
      host.web.onRequest = nullptr;
      break;
    case Order::EndSessions:
      for (const rt::Ref<host::Session>& session : std::vector(host.game.sessions())) session->end();
      break;
    case Order::PayWeek:
      host.world.weekly.finish();
      break;
    case Order::FollowPlan:
      host.world.calendar.open(host::Calendar::today(), true);
      break;
    case Order::Win:
      for (const rt::Ref<host::Session>& session : std::vector(host.game.sessions())) {
        if (session->table) session->table->dismiss();
      }
      break;
    case Order::Fulfil:
      for (const rt::Ref<host::Session>& session : std::vector(host.game.sessions())) {
        host::offerTask(host.world, *session->player);
        session->player->addCount(host::tuning::DAILY_TASK.counter, host::tuning::DAILY_TASK.goal);
        host::checkTasks(host.world, *session->player);
      }
      break;
  }
  return turns > 0;
}

}  // namespace

// host_aside PORT PLAYERS TIME
// A host whose time passes only when a test says so, over the socket that is its standard input.
int main(int, char** arguments) {
  rt::onUncaught([](std::exception_ptr error) noexcept { std::rethrow_exception(error); });  // ends the process
  rt::FakeClock clock;
  clock.move(std::atof(arguments[3]));
  rt::Loop::get().setClock(&clock);
  const auto seed = static_cast<uint32_t>(clock.now());
  std::minstd_rand chance(seed + 1);
  {
    const int port = std::atoi(arguments[1]);
    host::Host host({.webPort = port, .gamePort = port + 1, .file = arguments[2], .seed = seed});
    host.web.folder = rt::File::package().path();
    bool answer = true;  // it's there
    Order order{};
    while (write(STDIN_FILENO, &answer, 1) == 1 && read(STDIN_FILENO, &order, sizeof order) == sizeof order) {
      answer = obey(order, host, chance);
    }
  }
  rt::Loop::get().setClock(nullptr);
}
