/*
 * Two test players, with Facebook ids 11 and 22, go through an invitation by requests, and the
 * order matters: the check made before the invitation must count for nothing, and the two checks
 * after it for one friend together.
 */
namespace Movra.Server.Tests;

public class InvitationTests
{
    [Fact]
    public async Task An_invited_friend_counts_once_and_is_rewarded_once()
    {
        await using var game = await TestGame.Start();
        using var friend = await game.AddPlayer("{}");
        var (target, before) =
            (TestGame.Table("payment_friend_invite")["1"]!.AsObject().First(), await game
                .GetNumber("user_info.score.D"));
        await game.CallOk("/facebook/facebookBind", ("id", "11"));
        await friend.CallOk("/facebook/facebookBind", ("id", "22"));
        await friend.CallOk("/facebook/checkIsInRequest", ("from_id", "11"), ("to_id", "22"));
        Assert.NotEqual("ok", await game.CallForCode("/facebook/takeTargetReward", ("id", target.Key)));

        await game.CallOk("/facebook/facebookInvite", ("to", """["22"]"""));
        // The second round repeats the same check, so a count of 2 below would mean that one
        // friend was counted twice.
        for (var i = 0; i < 2; i++)
            await friend.CallOk("/facebook/checkIsInRequest", ("from_id", "11"), ("to_id", "22"));

        Assert.Equal(1, (int)(await game.CallOk("/facebook/getFacebook"))["fb_info"]!["cur_pro"]!);
        Assert.Single((await game.CallOk("/share/getLuxuryInviteInfo"))["info"]!["friends"]!.AsArray());
        await game.CallOk("/facebook/takeTargetReward", ("id", target.Key));
        Assert.NotEqual("ok", await game.CallForCode("/facebook/takeTargetReward", ("id", target.Key)));
        // The balance was read before both claims, so a gain of 200 would show a second payment.
        Assert.Equal(before + 100, await game.GetNumber("user_info.score.D"));
        Assert.NotEqual("ok", await game.CallForCode("UserAction.testPayment", ("p_id", "101")));
    }
}
