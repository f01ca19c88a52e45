using System.Text.Json.Nodes;

namespace Movra.Server;

// The profile, the avatar and clothes.
internal sealed partial class LordAction
{
    private const int ForSale = 1, Owned = 2;

    public void lordView()
    {
        Reply.Merge(Player.Data.GetOrAdd("lord"));
        var lordBuffs = LordFeature.OwnBuffs(Player).ToList();
        Reply.Merge(Profile.Membership(Player));
        Reply["stat"] = Profile.Statistics(Player);
        Reply["buff_info"] = Profile.Buffs(Player, Player.Buff);
        Reply["lord_buff"] = Profile.Buffs(Player, key => lordBuffs.Sum(buff => buff.Double(key)));
        // Pushes the exact energy, because clients only estimate how much has recovered.
        Player.PushEnergy();
    }

    /// <summary>Lists the avatars by the numbers of their heroes. Avatars of owned heroes are free.</summary>
    public void avatarView()
    {
        foreach (var (hero, _) in Tables["hero"])
        {
            Reply.Set("avatar_list." + hero[1..], HasAvatar(hero)
                ? new JsonObject { ["status"] = Owned }
                : new JsonObject { ["status"] = ForSale, ["need_item"] = new JsonObject { ["D"] = AvatarPrice } });
        }
        foreach (var (frame, _) in Tables["lord_head"])
            Reply.Set("avatar_box_list." + frame, 1);
    }

    public void buyAvatar()
    {
        var hero = $"H{Form.Int("avatar_id")}";
        if (!Tables["hero"].ContainsKey(hero) || HasAvatar(hero))
            throw RefusalException.Impossible();
        Player.ChangeGoods("D", -AvatarPrice);
        Player.ServerData.Set("avatars." + hero, 1);
        SetAvatar(hero);
    }

    public void changeAvatar() => SetAvatar(Form.Id("avatar_id"));

    public void batchBuyLordFashion()
    {
        RequestedClothes().ForEach(new Wardrobe(Player).Buy);
        Player.Recalculate();
        (Reply["dress"], Reply["sword"]) =
            (Player.Data.At("lord.dress")?.DeepClone(), Player.Data.Long("lord.sword"));
    }

    public void setLordFashion()
    {
        new Wardrobe(Player).Wear(RequestedClothes());
        Reply["dressOn"] = Player.Data.At("lord.dressOn")!.DeepClone();
    }

    private long AvatarPrice => Tables["kelda_rule"].Long("avatar_price");

    private bool HasAvatar(string hero) =>
        (Player.Data.At("heroView.had." + hero) ?? Player.ServerData.At("avatars." + hero)) != null;

    /// <summary>
    /// Makes a hero's portrait the avatar, instead of an uploaded photo. If the player owns the hero, the hero also
    /// represents the lord from now on.
    /// </summary>
    private void SetAvatar(string hero)
    {
        if (!HasAvatar(hero))
            throw RefusalException.Impossible();
        if (Player.Data.Int("lord.lordState") > 1)
            throw new RefusalException("msg_lord_cant_change");
        var lordHero = Player.LordHero;
        if (hero != lordHero && Player.FindHero(hero) is { } ownedHero)
        {
            if (ownedHero.Record.Int("march") == 1)
                throw new RefusalException("teleport_function_73");
            lordHero = new Family(Player).IsGuard(hero) ? throw new RefusalException("msg_hero_garde2") : hero;
        }
        (Reply.GetOrAdd("lord")["hero"], Reply.GetOrAdd("lord")["p_head"]) = (lordHero, 0);
        Player.Data.GetOrAdd("lord").Merge(Reply.GetOrAdd("lord"));
        Player.Data.Set("lord.head", hero);
    }

    /// <summary>
    /// Returns the ids of the requested clothes. Clients send them in square brackets and without quotes.
    /// </summary>
    private List<string> RequestedClothes() =>
        [.. Form.Text("fashion_json").Trim('[', ']').Split(',', StringSplitOptions.RemoveEmptyEntries).Distinct()
            .Select(ActionForm.CheckId)];
}
