global using System.Collections;
global using System.Globalization;
global using System.Numerics;
global using Movra.Engine;
global using Movra.Engine.Assets;
global using Movra.Engine.Drawing;
global using Movra.Engine.Templates;
