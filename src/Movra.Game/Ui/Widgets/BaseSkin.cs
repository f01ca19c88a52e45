namespace Movra.Game;

/// <summary>Base of the generated classes that hold a widget's children in typed fields.</summary>
public class BaseSkin
{
    public virtual void OnStart(XUIBehaviour component)
    {
    }
}
