using System.IO.Compression;
using System.Text.Json.Nodes;

namespace Movra.Server.Tests;

public class LordTests
{
    [Fact]
    public async Task Names_are_valid_and_unique()
    {
        await using var game = await TestGame.Start(
            """{"bagView":{"item_list":{"CN1":1}},"user_info":{"score":{"D":0}}}""");
        await game.CallOk("LordAction.changeName", ("name", "Astrid"));
        Assert.Equal("msg_code_2", await game.CallForCode("LordAction.changeName", ("name", "Sigrun")));
        // A lord without a nickname has none to remove, so he isn't charged for it.
        Assert.Equal("clan_function_79", await game.CallForCode("LordAction.changeNickName", ("name", "")));
        using var other = await game.AddPlayer("{}");
        using var third = await game.AddPlayer("""{"bagView":{"item_list":{"CN1":1}}}""");
        await third.CallOk("LordAction.changeName", ("name", "\u00c5sa \u0436"));
        (string Name, int Code)[] names =
        [
            ("Astrid", 1), ("ASTRID", 1), ("Sigrun", 0), ("ab", 2), ("a[FF0000]", 2), ("Ast\u200brid", 2),
            ("\u202eAstrid", 2), ("Ast\u034frid", 2), ("Astrid\ufe0f", 2), ("Astrid\u0e47", 2),
            ("\u0301\u0301\u0301", 2), ("\u3164\u3164\u3164", 2),
            ("Rene\u0301e", 0), ("\u0e40\u0e01\u0e47\u0e1a", 0), ("Sig\u00a0run", 2), ("Sigrun\U000e0041", 2),
            ("\u200d\u200d\u200d", 2), ("Ast\u200drid", 1), ("\u00c5SA \u0416", 1),
            ("A\u030asa \u0436", 1),
            ("\u0645\u06cc\u200c\u0631\u0648\u0645", 0), ("Ann\u2764\ufe0f\u200d\U0001f525", 0),
        ];
        foreach (var (name, code) in names)
            Assert.Equal(code, (int)(await other.CallOk("LordAction.checkName", ("name", name), ("type", 2)))["code"]!);
        Assert.Equal(0, (int)(await game.CallOk("LordAction.checkName", ("name", "ASTRID"), ("type", 2)))["code"]!);
        // Children may have any lord's name.
        Assert.Equal(0, (int)(await other.CallOk("LordAction.checkName", ("name", "Astrid")))["code"]!);
        Assert.Equal("Astrid", (string?)(await game.GetPlayerData())["lord"]!["name"]);
        Assert.Single((await other.CallOk("FriendAction.searchFriend", ("name", "\u00e5SA")))["result"]!.AsArray());
    }

    [Fact]
    public async Task A_linked_phone_number_signs_the_player_in_on_any_device()
    {
        await using var game = await TestGame.Start();
        var uidk = (string?)(await game.GetPlayerData())["uidk"];
        await game.CallOk("UserAction.phoneAccountsBinding", ("phone", "5551234"), ("pw", "secret"),
            ("confirm_pw", "secret"));
        Assert.Equal(
            "5551234", (string?)(await game.CallOk("UserAction.MbAccountsBindingView"))["binding_data"]!["PH"]);
        Assert.NotEqual("ok",
            await game.CallForCode("UserAction.checkPhonePassword", ("phone", "5551234"), ("pw", "guess")));
        Assert.Equal("ok", (string?)(await game.Client.LogIn("5551234", "PH", "secret"))["msg"]);
        Assert.Equal(uidk, (string?)(await game.GetPlayerData())["uidk"]);

        await game.Client.LogIn("someone else");
        Assert.NotEqual("ok",
            await game.CallForCode("UserAction.MbAccountsBinding", ("bind_uid", "5551234"), ("type", "GP"),
                ("bind_name", "")));
        Assert.NotEqual("ok",
            await game.CallForCode("UserAction.MbAccountsUnbinding", ("bind_uid", "device-1"), ("type", "GU")));
    }

    [Fact]
    public async Task The_public_id_of_an_external_account_cant_be_used_to_sign_in()
    {
        await using var game = await TestGame.Start();
        var uidk = (string?)(await game.GetPlayerData())["uidk"];
        Assert.Equal("account_unproven",
            await game.CallForCode("UserAction.MbAccountsBinding", ("bind_uid", "1000"), ("type", "GP")));
        // The same account can still be used to invite friends, but not to sign in.
        await game.CallOk("/facebook/facebookBind", ("id", "1000"));
        Assert.Equal("", (string?)(await game.CallOk("UserAction.MbAccountsBindingView"))["binding_data"]!["FB"]);

        using var thief = await game.AddPlayer("{}");
        Assert.Equal(0, (int)(await thief.CallOk("UserAction.checkBindingExist", ("fid", "1000")))["is_exist"]!);
        Assert.Equal("s_lord_not_found", (string?)(await thief.Call(
            "/pelmoUserMgr/bindPelmoAccount", ("userID", "1000"), ("username", "thief"), ("password", "pw")))["msg"]);
        foreach (var (uid, kind, password) in
            new[] { ("1000", "FB", ""), ("1000", "GU", ""), ("1000", "FB", "guess"), ("2000", "FB", "") })
            Assert.Equal("tcp_msg_10011", (string?)(await thief.LogIn(uid, kind, password))["msg"]);

        await game.Client.LogIn("device-1");
        Assert.Equal(uidk, (string?)(await game.GetPlayerData())["uidk"]);
    }

    [Fact]
    public async Task A_bought_portrait_doesnt_replace_the_lords_hero()
    {
        await using var game = await TestGame.Start(startingState: "late");
        var otherHero =
            game.InTransaction(tx => tx.Tables["hero"].Last(hero => tx.GetPlayer(1).FindHero(hero.Key) is null).Key);
        var before = GetFighter();
        await game.CallOk("LordAction.buyAvatar", ("avatar_id", otherHero[1..]));
        Assert.Equal(before, GetFighter());
        Assert.Equal((otherHero, "H21"),
            ((await game.GetPlayerData()).Text("lord.head"), (await game.GetPlayerData()).Text("lord.hero")));

        game.InTransaction(tx => new Family(tx.GetPlayer(1)).Companions[1].Record["GuardHeroID"] = "H1");
        Assert.Equal("msg_hero_garde2", await game.CallForCode("LordAction.changeAvatar", ("avatar_id", "H1")));

        string GetFighter() =>
            game.InTransaction(tx => tx.GetPlayer(1).GetHero("H21").GetFighterData(0).ToJsonString());
    }

    [Fact]
    public async Task An_uploaded_portrait_is_shown_to_everyone_if_it_is_safe()
    {
        await using var game = await TestGame.Start();
        byte[] validPng =
            [.. CreatePng(584, 584, 584 * (584 * 3 + 1)), .. "what some cameras write behind the picture"u8];
        byte[] frameHeader = [0xff, 0xc2, 0, 11, 8, 1, 0, 1, 0, 1, 1, 0x11, 0], scanHeader = [0xff, 0xda, 0, 2];
        byte[] manyScans =
            [0xff, 0xd8, .. frameHeader, .. Enumerable.Repeat(scanHeader, 9000).SelectMany(static part => part)];
        (byte[] File, string Result)[] uploads =
        [
            (validPng, "success"), ([1, 2, 3], "msg_impossible_check"),
            (CreatePng(8192, 8192, 10), "msg_impossible_check"),
            (CreatePng(8, 8, 50_000_000), "msg_impossible_check"), (validPng[..200], "msg_impossible_check"),
            (manyScans, "msg_impossible_check"),
            (CreatePng(8, 8, 0), "msg_impossible_check"), ([0xff, 0xd8, .. frameHeader], "msg_impossible_check"),
            ([0xff, 0xd8, 0xff, 0xc9, .. frameHeader[2..], .. scanHeader], "msg_impossible_check"),
        ];
        foreach (var (file, result) in uploads)
        {
            using var form = new MultipartFormDataContent
            {
                { new StringContent(game.Client.Token), "access_token" },
                { new ByteArrayContent(file), "avatar", "avatar" },
            };
            using var response = await game.Client.Http.PostAsync("/proxy.php?method=LordAction.uploadAvatar", form);
            Assert.Equal(result, (string?)JsonNode.Parse(await response.Content.ReadAsStringAsync())!["msg"]);
        }
        var uidk = (string)(await game.GetPlayerData())["uidk"]!;
        Assert.Equal(validPng,
            await game.Client.Http.GetByteArrayAsync(
                ((string)game.Client.LoginInfo["pic_server_url"]!).Replace("{0}", uidk)));
    }

    /// <summary>
    /// Creates a PNG file. Its header claims the given size in pixels, and its data unpacks to the given number of
    /// bytes.
    /// </summary>
    private static byte[] CreatePng(int width, int height, int unpackedSize)
    {
        using var compressed = new MemoryStream();
        using (var compressor = new ZLibStream(compressed, CompressionLevel.Fastest, leaveOpen: true))
            compressor.Write(new byte[unpackedSize]);
        byte[] header = [.. ToBigEndian(width), .. ToBigEndian(height), 8, 2, 0, 0, 0];
        return [0x89, .. "PNG\r\n\x1a\n"u8, .. CreateChunk("IHDR"u8, header),
            .. CreateChunk("IDAT"u8, compressed.ToArray()),
            .. CreateChunk("IEND"u8, [])];

        static byte[] CreateChunk(ReadOnlySpan<byte> name, byte[] data) =>
            [.. ToBigEndian(data.Length), .. name, .. data, 0, 0, 0, 0];

        static byte[] ToBigEndian(int value) =>
            [(byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value];
    }
}
