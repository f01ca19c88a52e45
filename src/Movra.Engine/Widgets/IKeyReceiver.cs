using Movra.Engine.Input;

namespace Movra.Engine.Widgets;

/// <summary>A component that hears every key: see <see cref="PointerEvents.KeyReceiver"/>.</summary>
public interface IKeyReceiver
{
    void OnKey(Key key);
}
