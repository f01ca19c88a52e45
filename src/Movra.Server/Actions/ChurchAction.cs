namespace Movra.Server;

/// <summary>Revives fallen soldiers or gives them up. Every reply contains the church's whole state.</summary>
internal sealed class ChurchAction : GameAction
{
    private Church Church => new(Player);

    public void Info()
    {
        Reply["soul_list"] = Church.View["soul_list"]?.DeepClone();
        Reply["water"] = Church.View.Long("water");
        Reply["pro_time"] = Church.View.Long("pro_time");
    }

    /// <summary>Revives the chosen soldiers.</summary>
    public void Survive()
    {
        var chosen = ActionForm.ParseCounts(Form.Tree("list"));
        if (chosen.Count == 0)
            throw new RefusalException("hospital_selectWounded");
        foreach (var (id, count) in chosen)
            Church.Revive(id, count);
        Info();
    }

    /// <summary>Gives up the souls of fallen soldiers, who then can't be revived any more.</summary>
    public void Disband()
    {
        Church.ReleaseSouls(Form.Id("id"), Form.Int("num"));
        Info();
    }
}
