using Movra.Engine.Input;

namespace Movra.Engine.Widgets;

/// <summary>
/// A component that handles key presses if its object is the <see cref="PointerEvents.KeyReceiver"/>.
/// </summary>
public interface IKeyReceiver
{
    void OnKey(Key key);
}
