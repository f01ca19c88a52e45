Console.WriteLine("Movra.Packer");
