namespace Movra.Game;

/// <summary>Ties an account to the player whose lord is described.</summary>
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
        if (!IsFilled())
            return;
        foreach (var (input, name) in s_fields)
            if (!IsTyped(Typed(input),
                string.Format(CultureInfo.InvariantCulture, Localization.Get("s_fields_can_not_empty"),
                    Localization.Get(name))))
                return;
        JpxLoginMgr.instance.RequestBind("checkBindPelmoAccount", JsonTree.Create(
            "id", Typed("id"), "name", Typed("actorName"), "level", Typed("level"), "exp", Typed("exp"),
            "username", Username, "password", Password));
    }
}
