namespace Movra.Server;

/// <summary>Reviving the fallen. Every reply holds all of the church.</summary>
internal sealed class ChurchAction : GameAction
{
    public void Info()
    {
        Reply["soul_list"] = Player.Church["soul_list"]?.DeepClone();
        Reply["water"] = Player.Church.Number("water");
        Reply["pro_time"] = Player.Church.Number("pro_time");
    }

    public void Survive()
    {
        var chosen = ActionForm.Counts(Form.Tree("list"));
        if (chosen.Count == 0)
            throw new Refusal("hospital_selectWounded");
        foreach (var (id, count) in chosen)
            Player.Revive(id, count);
        Info();
    }

    public void Disband()
    {
        Player.ReleaseSouls(Form.Id("id"), Form.Number("num"));
        Info();
    }
}
