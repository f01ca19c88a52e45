namespace Movra.Engine.Input;

public enum PointerButton
{
    Primary,
    Secondary,
    Middle,
}
