/*
 * Checks that friend records of different kinds answer through the shared PID and Name, and that
 * CopyFrom carries over the identity, the level and the time of the last present, from which
 * IsReadyToPresent is worked out.
 */
using System.Globalization;
using OVMod.Social;

namespace OVMod.Tests.Game.Ui.Dialogs;

public sealed class FriendRecordTests
{
    /// <summary>
    /// A day has 86,400 seconds. The two cases lie ten seconds on either side of it, which leaves
    /// room for the dropped fractions and the time the test takes.
    /// </summary>
    [Theory]
    [InlineData(86_390, false)]
    [InlineData(86_410, true)]
    public void A_detailed_record_takes_over_a_friend_and_the_wait_for_the_next_present(int secondsAgo, bool isReady)
    {
        var sent = UCTime.Now.AddSeconds(-secondsAgo).ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture);
        var detail = new OVDetailFriend(new OVCertainFriend { fid = "7", fname = "Okoro", refid = "LYNX", last_present_time = sent }) { level = 9 };
        var copy = new OVDetailFriend();
        Assert.False(copy.IsValidDetailInfo);

        copy.CopyFrom(detail);

        Assert.Equal(("7", "Okoro", 9, true, isReady), (copy.PID, copy.Name, copy.level, copy.IsValidDetailInfo, copy.IsReadyToPresent));
    }

    [Fact]
    public void Recommended_and_confirmed_friends_answer_with_their_own_id_and_name()
    {
        Friend[] friends = [new OVRecomFriend { pid = "8", name = "Rosa" }, new OVCertainFriend { fid = "7", fname = "Okoro" }];

        Assert.Equal([("8", "Rosa"), ("7", "Okoro")], friends.Select(friend => (friend.PID, friend.Name)));
    }
}
