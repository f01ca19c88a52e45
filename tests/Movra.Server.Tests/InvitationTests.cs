namespace Movra.Server.Tests;

public class InvitationTests
{
    [Fact]
    public async Task An_invited_friend_counts_once_and_is_rewarded_once()
    {
        await using var game = await TestGame.Start();
        using var friend = await game.AddPlayer("{}");
        var (target, before) =
            (TestGame.Table("payment_friend_invite")["1"]!.AsObject().First(), await game.Number("user_info.score.D"));
        await game.Ok("/facebook/facebookBind", ("id", "11"));
        await friend.Ok("/facebook/facebookBind", ("id", "22"));
        await friend.Ok("/facebook/checkIsInRequest", ("from_id", "11"), ("to_id", "22"));
        Assert.NotEqual("ok", await game.CodeOf("/facebook/takeTargetReward", ("id", target.Key)));

        await game.Ok("/facebook/facebookInvite", ("to", """["22"]"""));
        for (var i = 0; i < 2; i++)
            await friend.Ok("/facebook/checkIsInRequest", ("from_id", "11"), ("to_id", "22"));

        Assert.Equal(1, (int)(await game.Ok("/facebook/getFacebook"))["fb_info"]!["cur_pro"]!);
        Assert.Single((await game.Ok("/share/getLuxuryInviteInfo"))["info"]!["friends"]!.AsArray());
        await game.Ok("/facebook/takeTargetReward", ("id", target.Key));
        Assert.NotEqual("ok", await game.CodeOf("/facebook/takeTargetReward", ("id", target.Key)));
        Assert.Equal(before + 100, await game.Number("user_info.score.D"));
        Assert.NotEqual("ok", await game.CodeOf("UserAction.testPayment", ("p_id", "101")));
    }
}
