namespace Movra.Game;

/// <summary>Base of the screens that need a signed-in player. They darken what lies behind them.</summary>
public abstract class ActorScreen : XUI
{
    protected ActorScreen() => modal = MODAL_TYPE.MODAL_WITH_DARK;

    protected static SceneObject Player => GlobalManager.main_actor!;

    protected static PropController Store => Player.GetPropController();

    protected static int Now => TimeMgr.instance.GetTimeStamp();
}
