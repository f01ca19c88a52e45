using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class LordTests
{
    [Fact]
    public async Task Names_are_one_of_a_kind()
    {
        await using var game = await TestGame.Start("""{"bagView":{"item_list":{"CN1":1}},"user_info":{"score":{"D":0}}}""");
        await game.Ok("LordAction.changeName", ("name", "Astrid"));
        Assert.Equal("msg_code_2", await game.Refused("LordAction.changeName", ("name", "Sigrun")));
        foreach (var (name, code) in new[] { ("Astrid", 1), ("Sigrun", 0), ("ab", 2), ("a[FF0000]", 2) })
            Assert.Equal(code, (int)(await game.Ok("LordAction.checkName", ("name", name), ("type", 2)))["code"]!);
        Assert.Equal("Astrid", (string?)(await game.Player())["lord"]!["name"]);
    }

    [Fact]
    public async Task A_bound_phone_leads_to_the_player_from_anywhere()
    {
        await using var game = await TestGame.Start();
        var uidk = (string?)(await game.Player())["uidk"];
        await game.Ok("UserAction.phoneAccountsBinding", ("phone", "5551234"), ("pw", "secret"), ("confirm_pw", "secret"));
        Assert.Equal("5551234", (string?)(await game.Ok("UserAction.MbAccountsBindingView"))["binding_data"]!["PH"]);
        Assert.NotEqual("ok", await game.Refused("UserAction.checkPhonePassword", ("phone", "5551234"), ("pw", "guess")));
        Assert.Equal("ok", (string?)(await game.Client.LogIn("5551234", "PH", "secret"))["msg"]);
        Assert.Equal(uidk, (string?)(await game.Player())["uidk"]);

        await game.Client.LogIn("someone else");
        Assert.NotEqual("ok",
            await game.Refused("UserAction.MbAccountsBinding", ("bind_uid", "5551234"), ("type", "GP"), ("bind_name", "")));
        Assert.NotEqual("ok", await game.Refused("UserAction.MbAccountsUnbinding", ("bind_uid", "device-1"), ("type", "GU")));
    }

    [Fact]
    public async Task An_uploaded_head_picture_is_shown_to_everyone()
    {
        await using var game = await TestGame.Start();
        using var form = new MultipartFormDataContent
        {
            { new StringContent(game.Client.Token), "access_token" },
            { new ByteArrayContent([1, 2, 3]), "avatar", "avatar" },
        };
        using var answer = await game.Client.Http.PostAsync("/proxy.php?method=LordAction.uploadAvatar", form);
        Assert.Equal("success", (string?)JsonNode.Parse(await answer.Content.ReadAsStringAsync())!["msg"]);
        var uidk = (string)(await game.Player())["uidk"]!;
        Assert.Equal([1, 2, 3],
            await game.Client.Http.GetByteArrayAsync(((string)game.Client.Login["pic_server_url"]!).Replace("{0}", uidk)));
    }
}
