/*
 * Finds the child objects by name in OnStart and keeps them for the screen; until then the
 * properties are null despite their non-nullable types, so no code may read them earlier.
 */
namespace Movra.Game;

/// <summary>The child objects of the alliance's main screen that change while the screen is open.</summary>
public class SkinStrongestUnionUI : BaseSkin
{
    public SceneObject btn_help { get; private set; } = null!;

    public SceneObject btn_gift { get; private set; } = null!;

    public SceneObject btn_setting { get; private set; } = null!;

    public Label Declaration { get; private set; } = null!;

    public ScrollView SubPanel { get; private set; } = null!;

    public override void OnStart(XUIBehaviour component)
    {
        btn_help = component.xSubObject("btn_help");
        btn_gift = component.xSubObject("btn_gift");
        btn_setting = component.xSubObject("btn_setting");
        Declaration = component.xLabel("Declaration");
        SubPanel = component.xWidget<ScrollView>("SubPanel");
    }
}
