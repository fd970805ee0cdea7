#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include "engine/async/ConcurrentQueue.h"

namespace Kas {

TEST(ConcurrentQueueTest, WaitsForItemsAndForRoom) {
  ConcurrentQueue<int> queue(2);
  EXPECT_THROW(queue.Dequeue(0), TimeoutError);
  EXPECT_TRUE(queue.TryEnqueue(1));
  EXPECT_TRUE(queue.TryEnqueue(2));
  EXPECT_FALSE(queue.TryEnqueue(3));
  std::thread producer([&] {
    for (int i = 3; i <= 1000; i++) queue.Enqueue(i);
  });
  std::atomic<int> sum = 0;
  std::vector<std::thread> consumers;
  for (int i = 0; i < 2; i++)
    consumers.emplace_back([&] {
      for (int taken = 0; taken < 500; taken++) sum += queue.Dequeue(-1);
    });
  producer.join();
  for (auto& consumer : consumers) consumer.join();
  EXPECT_EQ(sum, 500500);
}

}  // namespace Kas
