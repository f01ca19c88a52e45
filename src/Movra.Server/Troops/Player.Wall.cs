using System.Text.Json.Nodes;

namespace Movra.Server;

/// <summary>The city wall: its durability, its traps and a fire that eats it.</summary>
internal sealed partial class Player
{
    private const string WallSlot = "2";
    private const int Burning = 2;

    public JsonObject Wall => Data.Need("wall_data");

    public JsonObject WallRow => Abilities(WallSlot)?.Tree("effect") ?? [];

    public long WallHp => Wall.Number("wall_info.hp");

    public void RepairWall(long hp)
    {
        var info = Wall.Need("wall_info");
        info["hp"] = Math.Min(WallRow.Number("wall_durability"), info.Number("hp") + hp);
    }

    public void SetWallOnFire()
    {
        var info = Wall.Need("wall_info");
        (info["fire_type"], info["fire_time"], info["fire_end_time"]) = (Burning, _now, _now + WallRow.Number("burning_time"));
        new Offers(this).Console(Offers.Revenge);
    }

    public void PutOutFire() => (Wall.Need("wall_info")["fire_type"], Wall.Need("wall_info")["fire_time"]) = (0, 0);

    private void BurnWall()
    {
        if (Buildings[WallSlot] == null)
            return;
        // Clients place finished traps only in a stock that is there.
        Wall.Need("traps_list");
        var info = Wall.Need("wall_info");
        var full = WallRow.Number("wall_durability");
        // A raised wall comes whole.
        var isNews = info.Number("max_hp") != full;
        if (isNews)
            (info["hp"], info["max_hp"]) = (full, full);
        var before = Wall.Count;
        FinishTraps();
        isNews |= Wall.Count < before;
        if (info.Int("fire_type") == Burning)
            isNews |= Burn(info);
        if (isNews)
            PushValue("wall_data");
    }

    /// <returns>Whether the fire has gone out.</returns>
    private bool Burn(JsonObject info)
    {
        var from = info.Number("fire_time");
        var to = Math.Min(_now, info.Number("fire_end_time"));
        info["hp"] = Math.Max(0, info.Number("hp") - Math.Max(0, to - from) * WallRow.Number("cut_back"));
        info["fire_time"] = to;
        if (info.Number("fire_end_time") > _now)
            return false;
        info["fire_type"] = 0;
        return true;
    }

    public void FinishTraps()
    {
        if (Wall.Tree("train_data") is { } built && built.Number("end_time") <= _now)
        {
            foreach (var (id, count) in built["traps_list"].Amounts())
                Wall.Set($"traps_list.{id}.sum", Wall.Number($"traps_list.{id}.sum") + count);
            Wall.Remove("train_data");
        }
        if (Wall.Tree("repair_data") is { } repaired && repaired.Number("end_time") <= _now)
        {
            MendTraps(repaired["traps_list"]);
            Wall.Remove("repair_data");
        }
    }

    public void MendTraps(JsonNode? traps)
    {
        foreach (var (id, count) in traps.Amounts())
        {
            var mended = Math.Min(count, Wall.Number($"traps_list.{id}.hurt"));
            Wall.Set($"traps_list.{id}.sum", Wall.Number($"traps_list.{id}.sum") + mended);
            Wall.Set($"traps_list.{id}.hurt", Wall.Number($"traps_list.{id}.hurt") - mended);
        }
    }
}
