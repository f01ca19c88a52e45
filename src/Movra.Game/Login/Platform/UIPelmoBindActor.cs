namespace Movra.Game;

/// <summary>Binds an account to a player, who is identified by the lord's name, id, level and experience.</summary>
[RequiresChild("actorName", typeof(TextInput))]
[RequiresChild("id", typeof(TextInput))]
[RequiresChild("level", typeof(TextInput))]
[RequiresChild("exp", typeof(TextInput))]
public class UIPelmoBindActor : AccountForm
{
    private static readonly (string Input, string Name)[] s_fields =
        [("actorName", "s_actor_name"), ("id", "s_actor_id"), ("level", "s_level"), ("exp", "s_exp")];

    protected override void OnStart()
    {
        base.OnStart();
        xButton("bind").SetListener(Bind);
    }

    private void Bind()
    {
        if (!CheckFilled())
            return;
        foreach (var (input, name) in s_fields)
            if (!CheckNotEmpty(GetInput(input),
                string.Format(CultureInfo.InvariantCulture, Localization.Get("s_fields_can_not_empty"),
                    Localization.Get(name))))
                return;
        JpxLoginMgr.instance.RequestBind("checkBindPelmoAccount", JsonTree.Create(
            "id", GetInput("id"), "name", GetInput("actorName"), "level", GetInput("level"), "exp", GetInput("exp"),
            "username", Username, "password", Password));
    }
}
