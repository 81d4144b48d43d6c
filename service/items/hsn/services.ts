/** SAC codes of services that small businesses sell, in the same format as `goods`. */
export const services = `
9954 Construction services
995411 Construction of houses and flats
995412 Construction of commercial buildings
995428 General construction of other works
995433 Excavating and earth moving
995442 Assembly and erection of prefabricated buildings
995443 Roofing and waterproofing
995454 Scaffolding
995461 Electrical installation, wiring
995462 Plumbing, water and drain laying
995463 Heating, ventilation and air conditioning installation
995466 Lift and escalator installation
995471 Glazing
995472 Plastering
995473 Painting
995474 Floor and wall tiling
995476 Joinery and carpentry
9961 Services in wholesale trade, commission agents
9962 Services in retail trade
9963 Accommodation, food and beverage services
996311 Rooms in hotels, inns and guest houses
996321 Hostel and paying guest rooms
996331 Restaurant, cafe and eating house
996332 Food in hotels and clubs
996333 Food served in trains, canteens and institutions
996334 Catering at events
996335 Catering in flight and rail
9964 Passenger transport
996411 Local transport of passengers, taxis
996412 Taxi and radio taxi
996421 Long-distance buses
996425 Air travel of passengers
9965 Goods transport
996511 Road transport of goods, GTA
996512 Rail transport of goods
996521 Sea transport of goods
996531 Air transport of goods
9966 Rental of vehicles with operator
996601 Rental of road vehicles with driver
9967 Supporting services in transport
996711 Loading and unloading
996721 Refrigerated storage
996729 Other storage and warehousing
996743 Parking
996791 Goods transport agency services
996793 Travel related support, clearing and forwarding
9968 Postal and courier services
996812 Courier services
9969 Distribution of electricity, gas and water
9971 Financial and related services
997111 Bank services
997113 Loans and credit
997119 Other financial services
997132 Health insurance
997133 Motor insurance
997134 Cargo insurance
997161 Insurance agents and brokers
9972 Real estate services
997211 Rent of own house or flat
997212 Rent of own shop, office or other building
997221 Property management
997222 Building sales on commission, brokers
9973 Leasing and rental without operator
997311 Rental of vehicles without driver
997313 Rental of construction machinery
997314 Rental of office machinery and computers
997321 Rental of televisions, videos
997322 Rental of books and journals
997326 Rental of clothes and footwear
997329 Rental of tents, furniture and other goods
997331 Licence to use software
997336 Licence to use trademarks and franchises
9981 Research and development
9982 Legal and accounting services
998211 Legal advice in criminal law
998212 Legal advice in other fields
998221 Financial audit
998222 Accounting and bookkeeping
998224 Payroll
998231 Corporate tax consulting and filing
998232 Personal tax consulting and filing
9983 Other professional and technical services
998311 Management consulting
998313 Information technology consulting and support
998314 Software design and development
998315 Hosting of websites and servers
998316 Network and computer management
998321 Architecture
998332 Engineering advice
998346 Technical testing and analysis
998361 Advertising
998363 Sale of advertising space in print
998365 Sale of advertising space on the internet
998371 Market research
998381 Portrait photography
998383 Photography and video of events
998391 Interior and other design
998395 Translation
998397 Sponsorship and brand promotion
9984 Telecommunications, broadcasting and information
998412 Fixed telephone services
998413 Mobile telephone services
998422 Internet access
998433 Online audio content
998439 Other online content
9985 Support services
998511 Executive search
998512 Placement of staff
998513 Contract staffing
998517 Labour supply
998521 Investigation
998525 Security guards
998531 Disinfecting and pest control
998533 Cleaning of buildings
998536 Chimney and tank cleaning
998541 Packaging of goods
998551 Booking of tickets for transport
998552 Booking of hotels
998555 Tour operators
998595 Photocopying and documents
998596 Events, exhibitions and trade shows
998597 Landscaping and gardening
9986 Support to farming, hunting, forestry, fishing and mining
998611 Farm work: ploughing, harvesting
998612 Farm animal services
9987 Maintenance, repair and installation
998711 Repair of metal products
998712 Repair of office and accounting machines
998713 Repair of computers
998714 Repair of vehicles, garage
998715 Repair of refrigerators and household appliances
998716 Repair of telephones and mobiles
998717 Repair of commercial machinery
998719 Repair of other machinery
998721 Repair of footwear and leather goods
998722 Repair of watches and jewellery
998723 Repair and alteration of clothes
998724 Repair of furniture
998725 Repair of bicycles
998726 Repair of musical instruments
998729 Repair of other goods
998732 Installation of machinery
9988 Job work on goods of others
998811 Job work: meat processing
998821 Job work: textiles
998822 Job work: clothes, tailoring
998823 Job work: leather
998873 Job work: metal treatment and coating
998892 Job work: jewellery
998898 Other job work
9989 Publishing, printing and recycling
998912 Printing and copying
998942 Recycling of scrap
9991 Services of public administration
9992 Education
999210 Pre-primary schools
999220 Primary schools
999293 Coaching and commercial training
999294 Other education and training
9993 Human health and social care
999311 Hospitals
999312 Doctors and dentists, consultation
999313 Childbirth and related care
999314 Nursing and physiotherapy
999315 Ambulance
999316 Medical laboratory
999317 Blood collection and banks
9994 Sewage, waste collection and sanitation
999433 Emptying of septic tanks
9995 Services of membership organisations
999599 Other membership organisations
9996 Recreation, culture and sports
999612 Film and video production
999615 Cinema shows
999621 Organising of performances
999652 Sports and recreation clubs, gyms
999691 Amusement parks
9997 Other services
999711 Coin-operated laundry
999712 Dry cleaning
999713 Pressing and ironing
999715 Dyeing of clothes
999719 Other cleaning of textiles
999721 Hair dressing, salon, barber
999722 Beauty, manicure and make-up
999723 Health clubs and spas
999729 Other beauty treatment
999731 Funeral services
999799 Other services not stated elsewhere
9998 Domestic services
`;
