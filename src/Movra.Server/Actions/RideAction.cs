namespace Movra.Server;

/// <summary>The lord's mounts.</summary>
internal sealed class RideAction : GameAction
{
    private Stable Stable => new(Player);

    public void view()
    {
        Reply.Merge(Stable.View);
        Reply["sword"] = Player.Data.Long("lord.sword");
    }

    /// <summary>Raises the lord's normal mount to the next grade.</summary>
    public void inhance()
    {
        Stable.UpgradeNormal();
        Player.Recalculate();
        view();
    }

    /// <summary>Buys a special mount.</summary>
    public void exchange()
    {
        Stable.BuySpecial(Form.Id("mount_id"));
        Player.Recalculate();
        view();
    }

    /// <summary>Mounts a normal (type 1) or special mount (type 2), or dismounts (type 3).</summary>
    public void mounts()
    {
        var type = Form.Int("type", 1, 3);
        if (type == 1)
            Stable.RideNormal(Form.Int("grade"));
        else if (type == 2)
            Stable.RideSpecial(Form.Id("mount_id"));
        else
            Stable.View["on"] = "";
    }
}
