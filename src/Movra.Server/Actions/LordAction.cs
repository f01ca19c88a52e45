using System.Text.Json.Nodes;
using Movra.Protocol;

namespace Movra.Server;

/// <summary>Handles the lord's name, profile, stamina, talents, titles and equipment.</summary>
internal sealed partial class LordAction : GameAction
{
    private const int Free = 0;
    private const int Taken = 1;
    private const int Invalid = 2;
    private const int NickNameType = 1;
    private const int MaxAvatarSize = 1024 * 1024;

    /// <summary>Checks a new name. Without a type, it is a child's name, which needn't be unique.</summary>
    public void checkName()
    {
        var (name, type) = (Form.Text("name"), Form.Int("type"));
        Reply["code"] = type != 0 ? GetNameStatus(name, type == NickNameType) : IsValidName(name) ? Free : Invalid;
    }

    public void changeName() => Rename("lord.name", "CN1");

    public void changeNickName() => Rename("lord.nickName", "CN2");

    public void setSex() => Player.Data.Set("lord.sex", Form.Int("sex", 0, 2));

    /// <summary>
    /// Uses stamina items. Clients subtract these from the bag themselves. With type 1, buys and uses a single item for
    /// diamonds instead; the price rises with each purchase of the day.
    /// </summary>
    public void addLordStamina()
    {
        var (item, count) = (Form.Id("item_id"), Form.Int("item_num"));
        var stamina = Tables["item"].Long(item + ".effect.P");
        if (count < 1 || stamina < 1)
            throw new RefusalException("msg_use_failed");
        if (Form.Int("type") == 1)
        {
            var bought = Player.Data.Int("user_info.p_i_num");
            var price = Tables["lord_power_price"]
                .Select(row => row.Value.At("item_price." + item))
                .FirstOrDefault(price => price.Int("num") > bought);
            if (count != 1 || price == null || bought >= Player.VipEffect("power_time"))
                throw new RefusalException("msg_code_804");
            Player.ChangeGoods("D", -price.Long("price"));
            Player.Data.Set("user_info.p_i_num", bought + 1);
        }
        else
        {
            Player.ChangeGoodsSilently(item, -count);
        }
        Player.ChangeStamina(checked(stamina * count));
        Reply["re_st"] = Player.Data.Long("re_st");
        Reply["stamina"] = Player.Data.Long("stamina");
        Reply["p_i_l"] = Player.Data.Int("user_info.p_i_l");
        Reply["p_i_num"] = Player.Data.Int("user_info.p_i_num");
    }

    /// <summary>
    /// Resets the talents of the current page, so that their points can be spent again. This costs a reset item or its
    /// price in diamonds.
    /// </summary>
    public void geniusReset()
    {
        Player.UseOrBuy("SR1", 1);
        var points = Player.Data.Long("genius_point") + Player.Data.Long("genius_page.used_point");
        Player.Data["genius_point"] = points;
        Player.Data["genius"] = new JsonObject();
        Player.Data.Set("genius_page.used_point", 0);
        Player.Recalculate();
        Reply["genius_point"] = points;
    }

    public void uploadAvatar()
    {
        ResultCode = "success";
        if (Form.File("avatar") is not { Length: > 0 and < MaxAvatarSize } file)
            throw new RefusalException("msg_impossible_check");
        using var picture = new MemoryStream();
        file.CopyTo(picture);
        if (Portrait.Sanitize(picture.ToArray()) == null)
            throw new RefusalException("msg_impossible_check");
        Sql.Run("UPDATE players SET avatar = @1 WHERE id = @0", Player.Id, picture.ToArray());
        Player.Data.Set("lord.p_head", 1);
        Reply["personal_avatar"] = Player.Uidk;
    }

    internal static bool IsValidName(string name, int min = 3) =>
        name.Length >= min && name.Length <= 12 && ActionForm.IsName(name);

    private void Rename(string path, string item)
    {
        var name = Form.Text("name");
        var status = name == Player.Data.Text(path) ? Taken : GetNameStatus(name, path == "lord.nickName");
        if (status != Free)
            throw new RefusalException(status == Taken ? "clan_function_79" : "clan_function_80");
        Player.UseOrBuy(item, 1);
        Player.Data.Set(path, name);
        Player.CountDeed(Deed.Rename);
        if (path == "lord.name")
            Player.Data["name"] = name;
    }

    /// <summary>
    /// Returns whether a name is free, taken or invalid. Nicknames may be short, and an empty one removes the nickname.
    /// </summary>
    private int GetNameStatus(string name, bool isNickName)
    {
        if (!IsValidName(name, isNickName ? 0 : 3))
            return Invalid;
        // Compares names of other lords without regard to case. The player may change the case of his own name.
        const string FindHolder =
            "SELECT id FROM lords WHERE @0 IN (name, nick) OR (id <> @1 AND @0 COLLATE NOCASE IN (name, nick))";
        return name.Length > 0 && Sql.First(FindHolder, name, Player.Id) != null ? Taken : Free;
    }
}
