namespace Movra.Server;

/// <summary>All hospitals of a city together, whose beds keep the wounded alive.</summary>
internal sealed class Hospital(Player player)
{
    public const string Type = "B17";

    public long Beds => player.Buildings.Where(building => building.Value.Text("build_id") == Type)
        .Sum(building => (long)BuffRule.Room(
            player.Abilities(building.Key).Number("effect.contain_ws_num"),
            (float)player.PermanentBuff("10_contain_ws_s")));

    public long FreeBeds => Math.Max(0, Beds - player.Soldiers.Sum(kind => kind.Value.Number("hurt")));

    /// <summary>Wounded soldiers are fit again.</summary>
    public void Heal(string id, long count)
    {
        var soldiers = player.Soldiers.Need(id);
        if (count < 0 || soldiers.Number("hurt") < count)
            throw new Refusal("msg_code_1412");
        soldiers["hurt"] = soldiers.Number("hurt") - count;
        soldiers["curnum"] = soldiers.Number("curnum") + count;
        soldiers["cnum"] = 0;
        player.RecountPower();
        // Clients raise the power of the healed by themselves.
        player.Untouch("lord_sword");
    }
}
