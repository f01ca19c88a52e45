namespace Movra.Server;

/// <summary>Items that shorten what runs.</summary>
static class SpeedUp
{
    /// <summary>What one of the items takes off a queue of the kind; general ones fit every queue.</summary>
    public static long Seconds(GameTables tables, string item, string kind)
    {
        var effect = tables["item"].Tree(item + ".effect");
        var seconds = Math.Max(effect.Number(kind), effect.Number("spd_time"));
        return seconds > 0 ? seconds : throw new Refusal("msg_use_failed");
    }

    public static void Apply(Player player, string idu, bool study, long end)
    {
        if (study)
        {
            player.Building(idu)["end_time"] = end;
            player.FinishStudies();
        }
        else
        {
            player.QueueOf(idu)!.Value.Entry["time"] = end;
            player.FinishConstructions();
        }
    }
}
